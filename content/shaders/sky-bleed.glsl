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
out vec4 vWay;   // to one metre ahead: across the picture and up in it, up in the world, towards the sun
out vec2 vRing;  // from the lens ring's middle, as long as vRadii
// The same everywhere, so worked out here. vScale: of the fog's range and the glare.
flat out vec3 vZenith, vHorizon, vShape, vSun, vGlare, vLens;
flat out vec4 vRadii;  // of red, green and blue; half the ring's width
flat out vec2 vScale;
void main() {
  vec4 glare = _SkyBleedGlarePrecomputed, lens = _SkyBleedLensCenterAspect;
  vScale = 1.0 / max(vec2(_AtmosphereDistanceParams.y - _AtmosphereDistanceParams.x, 1.0 - glare.x), vec2(0.01, 0.001));
  vZenith = sqrt(_SkyBleedGroundColor.rgb);
  vHorizon = sqrt(_SkyBleedHorizonColor.rgb);
  vShape = SkyShape(_SkyBleedSkyParams.x, _SkyBleedSkyParams.w, _SkyBleedSkyParams.z);
  vSun = ToLinear(_SkyBleedSkySunColor.rgb) * 0.3;
  vGlare = _SkyBleedGlareColor.rgb * glare.z;
  vLens = _SkyBleedLensColor.rgb * lens.w;
  vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
  float soft = max(_SkyBleedLensEdges.y - _SkyBleedLensEdges.x, 0.0001);
  vRadii = vec4(_SkyBleedLensRadii.xyz, _SkyBleedLensEdges.y) / soft;
  vRing = (corner * 0.5 + 0.5 - lens.xy) * vec2(lens.z, 1.0) / soft;
  mat4 toWorld = inverse(uViewProjection);
  vec4 near = toWorld * vec4(corner, -1.0, 1.0), far = toWorld * vec4(corner, 0.9, 1.0);
  vec3 ray = far.xyz / far.w - near.xyz / near.w, seen = mat3(uView) * ray;
  vWay = vec4(seen.xy, ray.y, dot(ray, _SkyBleedSunDirectionWS.xyz)) / -seen.z;
  gl_Position = vec4(corner, 0.0, 1.0);
}
#else
in vec4 vWay;
in vec2 vRing;
flat in vec3 vZenith, vHorizon, vShape, vSun, vGlare, vLens;
flat in vec4 vRadii;
flat in vec2 vScale;
out vec4 oColor;

// up, near: of the way's direction, towards the zenith and the sun.
vec3 Sky(float up, float near) {
  vec3 sky = SkyGradient(up, near, vZenith, vHorizon, _SkyBleedZenithColor.rgb, _SkyBleedHazeColor.rgb, vShape);
  float glow = max(near * 1.4 - 0.4, 0.0);  // less than the sky's own, so that hills stand out against the sun
  return sky + vSun * (glow * glow * glow);
}

// How much of what stands here is lost in the sky. reach: of the way to one metre ahead.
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
  float squared = dot(vWay.xy, vWay.xy) + 1.0, share = inversesqrt(squared), fog = Fog(squared * share);
  vec2 direction = vWay.zw * share;
  vec2 glare = _SkyBleedGlarePrecomputed.xy;
  float glaring = pow(max((direction.y - glare.x) * vScale.y, 0.00001), glare.y);
  vec3 ring = clamp(vRadii.w - abs(length(vRing) - vRadii.xyz), 0.0, 1.0);
  oColor = vec4(Sky(direction.x, direction.y) * (fog * _SkyBleedSkyExposure) + vGlare * glaring + vLens * (ring * ring), fog);
}

#pass debug blend=alpha depth=off cull=off
#vertex
#fragment
void main() {
  float reach = length(vec3(vWay.xy, 1.0)), up = vWay.z / reach, fog = Fog(reach);
  vec3 sky = Sky(up, vWay.w / reach) * _SkyBleedSkyExposure;
  int view = int(_SkyBleedDebugMode);
  if (view == 1) oColor = vec4(sky * fog, 1.0);
  else if (view == 2) oColor = vec4(vec3(fog), 1.0);
  else if (view == 3) oColor = gl_FragCoord.x > uScreen.x * 0.5 ? vec4(sky, 1.0) : vec4(0.0);  // the right half as the fog sees the sky
  else oColor = vec4(vec3(up * 0.5 + 0.5), 1.0);
}
