// How much of the sky the things nearby hide from each point, judged by depth alone. See world/post/MobileAOLiteFeature.h.
#name Hidden/Mobile/AOLite
#keywords _AO_NORMAL_2_TAP _AO_TEMPORAL_3X3 _AO_COMPOSITE_GREEN _AO_KAWASE_2_TAP
#property vector _AOParams = 1.5 0.5 0.025 0    // strength, radius, bias
#property vector _AOProjParams = 1 1 0 0
#property vector _AOTexelSize = 1 1 1 1
#property vector _AODepthScaleBias = 1 1 0 0
#property vector _AODistanceParams = 25 30 1 1  // fades from, to; whether it fades; whether it ends at all
#property vector _AOTemporalParams = 0 0 0 0    // phase, 1 with a history
#property matrix _AOViewToWorld
#property matrix _AOPrevViewProjection
#property vector _AOPrevViewZ = 0 0 0 0
#property texture _AOHistoryTexture = white
#include "full"
#include "depth"

// The cells of a mask put together. Its green is its red.
float Smooth(vec2 uv) {
  vec2 off = _AOTexelSize.xy * (2.0 / 3.0);  // where four looks weigh three by three texels alike
  float open = texture(_BlitTexture, uv - off).g + texture(_BlitTexture, uv + off).g;
#ifdef _AO_KAWASE_2_TAP
  return open * 0.5;
#else
  off.x = -off.x;
  return (open + texture(_BlitTexture, uv - off).g + texture(_BlitTexture, uv + off).g) * 0.25;
#endif
}

#pass occlusion depth=off cull=off
#vertex
#fragment
#ifdef _AO_TEMPORAL_3X3
const int Looks = 3;
#else
const int Looks = 4;
#endif
const float Cells = 9.0;                        // texels of three by three, each of which looks other ways
const float NearestLook = 0.12;                 // share of the radius
const float Spread = 0.382;                     // from one look's distance to the next, so that all distances occur
const float Closest = 6.0;                      // radii: a point nearer to the eye looks no farther in the picture
const float Flat = 0.08;                        // what rises less steeply from the surface hides nothing of the sky
const float Darkest = 0.75;
const float NewShare = 0.25, SameDepth = 0.03;  // of the history: what a frame adds, and by how much a point's depth may differ

// Across, up and ahead of the camera, at a pixel of the depth. At its very middle: beside it, flat ground would shade itself.
vec3 PointAt(vec2 at, vec2 pixels, vec2 scale) {
  vec2 pixel = clamp(floor(at), vec2(0.0), pixels - 1.0);
  float depth = EyeDepth(texelFetch(_CameraDepthTexture, ivec2(pixel), 0).r);
  float spread = _CameraDepthParams.w - _CameraDepthParams.z * depth;
  return vec3((pixel + 0.5 - pixels * 0.5) * scale * spread, depth);
}

// Along the surface, to the neighbour that belongs to it.
vec3 Along(vec3 here, vec2 at, vec2 off, vec2 pixels, vec2 scale) {
  vec3 ahead = PointAt(at + off, pixels, scale) - here;
#ifndef _AO_NORMAL_2_TAP
  vec3 behind = here - PointAt(at - off, pixels, scale);
  if (abs(behind.z) < abs(ahead.z) && dot(behind, behind) > 0.0) return behind;
#endif
  return ahead;
}

void main() {
  vec2 pixels = vec2(textureSize(_CameraDepthTexture, 0)), scale = 2.0 / (pixels * _AOProjParams.xy);
  vec2 at = (vUv * _AODepthScaleBias.xy + _AODepthScaleBias.zw) * pixels - 0.25;
  vec3 here = PointAt(at, pixels, scale);
  vec3 normal = cross(Along(here, at, vec2(0.0, 1.0), pixels, scale), Along(here, at, vec2(1.0, 0.0), pixels, scale));
  normal *= inversesqrt(max(dot(normal, normal), 1e-20));

  vec2 cell = mod(floor(gl_FragCoord.xy), 3.0);
  float number = mod(cell.x * 3.0 + cell.y * 4.0, Cells), share = (mod(number * 4.0, Cells) + 0.5) / Cells;
  float between = 6.2832 / float(Looks), angle = (number / Cells + _AOTemporalParams.x * 0.5) * between, radius = _AOParams.y;
  vec2 way = vec2(cos(angle), sin(angle)), turn = vec2(cos(between), sin(between));
  vec2 reach = radius / scale / (_CameraDepthParams.w - _CameraDepthParams.z * max(here.z, radius * Closest));
  float hidden = 0.0;
  for (int i = 0; i < Looks; ++i) {
    vec3 to = PointAt(at + way * reach * mix(NearestLook, 1.0, fract(share + float(i) * Spread)), pixels, scale) - here;
    float squared = dot(to, to);
    // What stands far before a point doesn't shade it: a soldier throws no dark edge on the wall behind him.
    hidden += max((dot(to, normal) - _AOParams.z) * inversesqrt(squared + 0.0001) - Flat, 0.0) *
              max(1.0 - (squared + to.z * to.z * max(-normal.z, 0.0)) / (radius * radius * 2.0), 0.0);
    way = vec2(way.x * turn.x - way.y * turn.y, way.x * turn.y + way.y * turn.x);
  }
  vec4 range = _AODistanceParams;
  float gone = range.z > 0.5 ? clamp((here.z - range.x) / (range.y - range.x), 0.0, 1.0) : step(range.y, here.z);
  float open = 1.0 - min(hidden / float(Looks) * _AOParams.x, Darkest) * (1.0 - gone * range.w);

#ifdef _AO_TEMPORAL_3X3
  // Red is this frame's, green the sum; blue and alpha hold the depth, by which a point knows its own past.
  vec4 world = _AOViewToWorld * vec4(here.xy, -here.z, 1.0), clip = _AOPrevViewProjection * world;
  vec2 before = clip.xy / clip.w * 0.5 + 0.5;
  vec4 past = texture(_AOHistoryTexture, before);
  float expected = min(-dot(_AOPrevViewZ, world), 255.0), depth = min(here.z, 255.0);
  bool same = _AOTemporalParams.y > 0.5 && before == clamp(before, 0.0, 1.0) &&
              abs(past.b * 255.0 + past.a - expected) < SameDepth * expected;
  oColor = vec4(open, same ? mix(past.g, open, NewShare) : open, floor(depth) / 255.0, fract(depth));
#else
  oColor = vec4(open);
#endif
}

#pass composite blend=multiply depth=off cull=off
#vertex
#fragment
void main() {
#ifdef _AO_COMPOSITE_GREEN
  float open = Smooth(vUv);
#else
  float open = texture(_BlitTexture, vUv).r;
#endif
  if (open > 0.99) discard;
  oColor = vec4(vec3(open), 1.0);
}

#pass blur depth=off cull=off
#vertex
#fragment
void main() { oColor = vec4(Smooth(vUv)); }
