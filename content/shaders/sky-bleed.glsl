// Far things take the colour of the sky behind them; the sun glares and throws a ring. See world/post/DepthSkyBleedFeature.h.
#name Hidden/Cragmere/DepthSkyBleed
#property vector _AtmosphereDistanceParams = 0 1 0 0  // start, end, on
#property vector _SkyBleedParams = 0 0 0 0            // strength
#property float _SkyBleedDebugMode = 0
#property vector _SkyBleedSunDirectionWS = 0 1 0 0
#property float _SkyBleedSkyExposure = 1
#property vector _SkyBleedZenithColor = 0 0 0 1       // of the light that travels up: seen when looking down
#property vector _SkyBleedHorizonColor = 0 0 0 1
#property vector _SkyBleedGroundColor = 0 0 0 1       // of the light that travels down
#property vector _SkyBleedHazeColor = 0 0 0 1
#property vector _SkyBleedSkyParams = 1 1 0 1         // horizon blend, exposure, the haze's strength and height
#property vector _SkyBleedSkySunColor = 1 1 1 1       // sRGB
#property color _SkyBleedGlareColor = 1 1 1 1
#property vector _SkyBleedGlarePrecomputed = 0 1 0 0  // the cosine at which it begins, fall-off, strength
#property color _SkyBleedLensColor = 1 1 1 1
#property vector _SkyBleedLensCenterAspect = 0 0 1 0  // and strength
#property vector _SkyBleedLensRadii = 0 0 0 0         // of red, green and blue
#property vector _SkyBleedLensEdges = 0 1 0 0
#include "frame"
#include "depth"
#include "sky"
#ifdef VERTEX
out vec2 vUv;
out vec3 vRay;  // reaches one metre ahead
// The same everywhere, so worked out here. vScale: of the fog's range, the glare and the ring.
flat out vec3 vZenith, vHorizon, vSun, vScale;
void main() {
  vScale = 1.0 / max(vec3(_AtmosphereDistanceParams.y - _AtmosphereDistanceParams.x, 1.0 - _SkyBleedGlarePrecomputed.x,
                          _SkyBleedLensEdges.y - _SkyBleedLensEdges.x), vec3(0.01, 0.001, 0.0001));
  vZenith = sqrt(_SkyBleedGroundColor.rgb);
  vHorizon = sqrt(_SkyBleedHorizonColor.rgb);
  vSun = ToLinear(_SkyBleedSkySunColor.rgb) * 0.3;
  vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
  mat4 toWorld = inverse(uViewProjection);
  vec4 near = toWorld * vec4(corner, -1.0, 1.0), far = toWorld * vec4(corner, 0.9, 1.0);
  vRay = far.xyz / far.w - near.xyz / near.w;
  vRay /= -(mat3(uView) * vRay).z;
  vUv = corner * 0.5 + 0.5;
  gl_Position = vec4(corner, 0.0, 1.0);
}
#else
in vec2 vUv;
in vec3 vRay;
flat in vec3 vZenith, vHorizon, vSun, vScale;
out vec4 oColor;

vec3 Sky(float up, float near) {
  vec3 sky = SkyGradient(up, near, vZenith, vHorizon, _SkyBleedZenithColor.rgb, _SkyBleedHazeColor.rgb,
                         _SkyBleedSkyParams.xzw);
  float glow = max(near * 1.4 - 0.4, 0.0);  // less than the sky's own, so that hills stand out against the sun
  return (sky + vSun * (glow * glow * glow)) * _SkyBleedSkyExposure;
}

// How much of what stands here is lost in the sky. reach: of the ray to one metre ahead.
float Fog(float reach) {
  float stored = texelFetch(_CameraDepthTexture, ivec2(gl_FragCoord.xy), 0).r;
  vec4 range = _AtmosphereDistanceParams;
  float far = clamp((EyeDepth(stored) * reach - range.x) * vScale.x, 0.0, 1.0);
  return stored < 1.0 ? min(far * (2.0 - far) * _SkyBleedParams.x * range.z, 1.0) : 0.0;
}
#endif

#pass bleed blend=alpha depth=off cull=off
#vertex
#fragment
void main() {
  float reach = length(vRay), fog = Fog(reach), near = dot(vRay, _SkyBleedSunDirectionWS.xyz) / reach;
  vec3 glare = _SkyBleedGlarePrecomputed.xyz;
  float glaring = pow(max(near - glare.x, 0.00001) * vScale.y, glare.y) * glare.z;

  vec4 lens = _SkyBleedLensCenterAspect;
  vec3 off = abs(length((vUv - lens.xy) * vec2(lens.z, 1.0)) - _SkyBleedLensRadii.xyz);
  vec3 ring = clamp((_SkyBleedLensEdges.y - off) * vScale.z, 0.0, 1.0);
  ring *= ring * lens.w;
  oColor = vec4(Sky(vRay.y / reach, near) * fog + _SkyBleedGlareColor.rgb * glaring + _SkyBleedLensColor.rgb * ring, fog);
}

#pass debug blend=alpha depth=off cull=off
#vertex
#fragment
void main() {
  float reach = length(vRay), up = vRay.y / reach, fog = Fog(reach);
  vec3 sky = Sky(up, dot(vRay, _SkyBleedSunDirectionWS.xyz) / reach);
  int view = int(_SkyBleedDebugMode);
  if (view == 1) oColor = vec4(sky * fog, 1.0);
  else if (view == 2) oColor = vec4(vec3(fog), 1.0);
  else if (view == 3) oColor = vUv.x > 0.5 ? vec4(sky, 1.0) : vec4(0.0);  // the right half as the fog sees the sky
  else oColor = vec4(vec3(up * 0.5 + 0.5), 1.0);
}
