// The open sky round the sun, smeared away from it. See world/post/DepthSkyBleedSunRaysPass.h.
#name Hidden/Cragmere/DepthSkyBleedSunRays
#property texture _SunRaysSource = black
#property vector _SunRaysSun = 0.5 0.5 1 0.18  // place on the screen, its width by its height, radius
#property vector _SunRaysParams = 0.65 0 1 0   // softness, strength, length, debug view
#property vector _SunRaysTexelSize = 1 1 1 1
#property float _SunRaysBlurLength = 0.35
#property color _SunRaysColor = 1 1 1 1
#include "full"
#include "frame"
#include "depth"
#ifdef FRAGMENT
vec2 FromSun() { return (vUv - _SunRaysSun.xy) * vec2(_SunRaysSun.z, 1.0); }

// Four looks a texel, so that thin branches don't flicker.
float OpenSky() {
  vec2 off = _SunRaysTexelSize.xy * 0.25;
  vec4 depths = vec4(texture(_CameraDepthTexture, vUv - off).r, texture(_CameraDepthTexture, vUv + off).r,
                     texture(_CameraDepthTexture, vUv + vec2(off.x, -off.y)).r,
                     texture(_CameraDepthTexture, vUv - vec2(off.x, -off.y)).r);
  float inside = 1.0 - smoothstep(0.999 - _SunRaysParams.x, 1.0, length(FromSun()) / _SunRaysSun.w);
  return dot(step(1.0, depths), vec4(0.25)) * inside;
}

// Towards the sun. The short blur fills the gaps between the long one's looks.
float Smeared() {
  const int Looks = 8;
  float part = min(_SunRaysBlurLength * _SunRaysBlurLength * _SunRaysParams.z, 1.0);
  vec2 way = (_SunRaysSun.xy - vUv) * part;
  way *= min(1.0, part * 0.6 / max(length(way * vec2(_SunRaysSun.z, 1.0)), 0.0001));
  float light = 0.0, all = 0.0;
  for (int i = 0; i < Looks; ++i) {
    float along = float(i) / float(Looks), weight = 1.0 - along * part * 0.6;
    light += texture(_SunRaysSource, vUv + way * along).r * weight;
    all += weight;
  }
  return light / all;
}

vec3 Rays() { return _SunRaysColor.rgb * (texture(_SunRaysSource, vUv).r * _SunRaysParams.y); }
#endif

#pass mask depth=off cull=off
#vertex
#fragment
void main() { oColor = vec4(OpenSky()); }

#pass blur depth=off cull=off
#vertex
#fragment
void main() { oColor = vec4(Smeared()); }

#pass shafts depth=off cull=off
#vertex
#fragment
// Dust is never even: it parts the light into shafts, which stand in the world and drift. It is brightest against the sun.
float Shafts() {
  mat3 rows = transpose(mat3(uViewProjection));
  vec2 at = vUv * 2.0 - 1.0;
  vec3 ray = normalize(rows[0] * at.x / dot(rows[0], rows[0]) + rows[1] * at.y / dot(rows[1], rows[1]) - transpose(mat3(uView))[2]);
  vec3 sun = uSunDirection.xyz, side = normalize(vec3(sun.z, 0.0, -sun.x) + 0.00001);
  float angle = atan(dot(ray, side), dot(ray, cross(side, sun))), near = max(dot(ray, sun), 0.0), time = uCamera.w;
  float bands = sin(angle * 23.0 + time * 0.21) + sin(angle * 41.0 - time * 0.17) * 0.7 + sin(angle * 10.0 + 2.0) * 0.8;
  float fine = sin(angle * 67.0 - time * 0.2) + sin(angle * 109.0 + time * 0.15) * 0.7;  // where the broad ones have spread
  bands = mix(bands, bands * 0.45 + fine, smoothstep(0.02, 0.16, 1.0 - near));
  return mix(0.5, smoothstep(-0.7, 1.6, bands), smoothstep(0.0, 0.006, 1.0 - near) * 0.94) * (0.75 + 0.25 * near);
}

void main() { oColor = vec4(Smeared() * Shafts()); }

#pass composite blend=add depth=off cull=off
#vertex
#fragment
void main() {
  // There is little air before what stands near, and the sky is bright enough as it is.
  float stored = texelFetch(_CameraDepthTexture, ivec2(gl_FragCoord.xy), 0).r;
  float air = stored < 1.0 ? min((EyeDepth(stored) - 6.0) / 20.0, 1.0) : 0.7;
  if (air <= 0.0) discard;
  oColor = vec4(Rays() * air, 0.0);
}

#pass debug depth=off cull=off
#vertex
#fragment
void main() { oColor = vec4(_SunRaysParams.w > 1.5 ? vec3(OpenSky()) : Rays(), 1.0); }
