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

#pass occlusion depth=off cull=off
#vertex
#fragment
// Across, up and ahead of the camera, at the very middle of the depth's pixel: beside it, flat ground would shade itself.
vec3 PointAt(vec2 uv, vec2 pixels) {
  vec2 pixel = clamp(floor((uv * _AODepthScaleBias.xy + _AODepthScaleBias.zw) * pixels), vec2(0.0), pixels - 1.0);
  float depth = EyeDepth(texelFetch(_CameraDepthTexture, ivec2(pixel), 0).r);
  float spread = _CameraDepthParams.w - _CameraDepthParams.z * depth;
  return vec3(((pixel + 0.5) / pixels * 2.0 - 1.0) / _AOProjParams.xy * spread, depth);
}

// Along the surface, to the neighbour that belongs to it.
vec3 Along(vec3 here, vec2 uv, vec2 off, vec2 pixels) {
  vec3 ahead = PointAt(uv + off, pixels) - here;
#ifndef _AO_NORMAL_2_TAP
  vec3 behind = here - PointAt(uv - off, pixels);
  if (abs(behind.z) < abs(ahead.z) && dot(behind, behind) > 0.0) return behind;
#endif
  return ahead;
}

void main() {
#ifdef _AO_TEMPORAL_3X3
  const int Looks = 3;
#else
  const int Looks = 4;
#endif
  vec2 pixels = vec2(textureSize(_CameraDepthTexture, 0)), uv = vUv - 0.25 / pixels;
  vec3 here = PointAt(uv, pixels);
  vec3 normal = cross(Along(here, uv, vec2(0.0, 1.0 / pixels.y), pixels), Along(here, uv, vec2(1.0 / pixels.x, 0.0), pixels));
  normal *= inversesqrt(max(dot(normal, normal), 1e-20));

  // Each texel of three by three looks other ways; the blur, or the history, puts them together.
  vec2 cell = mod(floor(gl_FragCoord.xy), 3.0);
  float number = mod(cell.x * 3.0 + cell.y * 4.0, 9.0), share = (mod(number * 4.0, 9.0) + 0.5) / 9.0;
  float angle = (number / 9.0 + _AOTemporalParams.x * 0.5) * 6.2832 / float(Looks), radius = _AOParams.y;
  vec2 way = vec2(cos(angle), sin(angle)), turn = vec2(cos(6.2832 / float(Looks)), sin(6.2832 / float(Looks)));
  vec2 reach = _AOProjParams.xy * 0.5 * radius / (_CameraDepthParams.w - _CameraDepthParams.z * max(here.z, radius * 6.0));
  float hidden = 0.0;
  for (int i = 0; i < Looks; ++i) {
    vec3 to = PointAt(uv + way * reach * (0.12 + 0.88 * fract(share + float(i) * 0.382)), pixels) - here;
    float squared = dot(to, to);
    // What stands far before a point doesn't shade it: a soldier throws no dark edge on the wall behind him.
    hidden += max((dot(to, normal) - _AOParams.z) * inversesqrt(squared + 0.0001) - 0.08, 0.0) *
              max(1.0 - (squared + to.z * to.z * max(-normal.z, 0.0)) / (radius * radius * 2.0), 0.0);
    way = vec2(way.x * turn.x - way.y * turn.y, way.x * turn.y + way.y * turn.x);
  }
  vec4 range = _AODistanceParams;
  float gone = range.z > 0.5 ? clamp((here.z - range.x) / (range.y - range.x), 0.0, 1.0) : step(range.y, here.z);
  float open = 1.0 - min(hidden / float(Looks) * _AOParams.x, 0.75) * (1.0 - gone * range.w);

#ifdef _AO_TEMPORAL_3X3
  // Red is this frame's, green the sum; blue and alpha hold the depth, by which a point knows its own past.
  vec4 world = _AOViewToWorld * vec4(here.xy, -here.z, 1.0), clip = _AOPrevViewProjection * world;
  vec2 before = clip.xy / clip.w * 0.5 + 0.5;
  vec4 past = texture(_AOHistoryTexture, before);
  float expected = min(-dot(_AOPrevViewZ, world), 255.0), depth = min(here.z, 255.0);
  bool same = _AOTemporalParams.y > 0.5 && before == clamp(before, 0.0, 1.0) &&
              abs(past.b * 255.0 + past.a - expected) < 0.03 * expected;
  oColor = vec4(open, same ? mix(past.g, open, 0.25) : open, floor(depth) / 255.0, fract(depth));
#else
  oColor = vec4(open);
#endif
}

#pass composite blend=multiply depth=off cull=off
#vertex
#fragment
void main() {
#ifdef _AO_COMPOSITE_GREEN
  float open = texture(_BlitTexture, vUv).g;
#else
  float open = texture(_BlitTexture, vUv).r;
#endif
  if (open > 0.99) discard;
  oColor = vec4(vec3(open), 1.0);
}

#pass blur depth=off cull=off
#vertex
#fragment
void main() {
  // At two thirds of a texel, four looks weigh three by three texels alike. A mask's green is its red.
  vec2 off = _AOTexelSize.xy * (2.0 / 3.0);
  float open = texture(_BlitTexture, vUv - off).g + texture(_BlitTexture, vUv + off).g;
#ifdef _AO_KAWASE_2_TAP
  oColor = vec4(open * 0.5);
#else
  off.x = -off.x;
  oColor = vec4((open + texture(_BlitTexture, vUv - off).g + texture(_BlitTexture, vUv + off).g) * 0.25);
#endif
}
