// Evening sky: a gradient from the horizon up, haze along it, and a sun with its glow.
#property color _ZenithColor = 0.22 0.45 0.74 1
#property color _HorizonColor = 0.99 0.80 0.60 1
#property color _GroundColor = 0.52 0.42 0.36 1
#property color _HorizonHazeColor = 1 0.74 0.46 1
#property color _SunColor = 1 0.76 0.46 1
#property float _Exposure = 1
#property float _HorizonHazeIntensity = 0.75
#property float _HorizonHaze = 1
#property float _HorizonBlend = 0.5
#property float _HorizonHazeHeight = 0.22
#property float _SunHeight = 0.3
#property float _SunAzimuth = 0
#property float _SunIntensity = 9
#property float _SunEnabled = 1
#property float _SunSize = 1.3
#property float _SunGlow = 1
#property float _SunGlowSize = 0.35
#property float _SunGlowFalloff = 2.5
#property float _SunEdgeSoftness = 0.35
#property float _SunEdgeGlow = 1.2
#property float _SunEdgeGlowSize = 3
#keywords _SKY_SUN _HORIZON_HAZE
#include "frame"
#pass sky depth=test cull=off
#vertex
out vec3 vDirection;
void main() {
  vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
  vec4 far = inverse(uViewProjection) * vec4(corner, 1.0, 1.0);
  vDirection = far.xyz / far.w - uCamera.xyz;
  gl_Position = vec4(corner, 1.0, 1.0);
}
#fragment
in vec3 vDirection;
out vec4 oColor;
void main() {
  vec3 direction = normalize(vDirection);
  float up = direction.y;
  vec3 color = up > 0.0 ? mix(_HorizonColor.rgb, _ZenithColor.rgb, 1.0 - exp(-up / max(_HorizonBlend, 0.001) * 1.6))
                        : mix(_HorizonColor.rgb, _GroundColor.rgb, min(-up * 6.0, 1.0));
  float side = sqrt(max(1.0 - _SunHeight * _SunHeight, 0.0)), turn = radians(_SunAzimuth);
  vec3 sun = vec3(sin(turn) * side, _SunHeight, cos(turn) * side);
  float near = dot(direction, sun);
#ifndef _HORIZON_HAZE
  if (_HorizonHaze > 0.5)
#endif
  {
    float haze = exp(-max(up, 0.0) / max(_HorizonHazeHeight * 0.5, 0.001)) * _HorizonHazeIntensity;
    color = mix(color, _HorizonHazeColor.rgb, clamp(haze * (0.55 + 0.45 * max(near, 0.0)), 0.0, 1.0));
  }
#ifndef _SKY_SUN
  if (_SunEnabled > 0.5)
#endif
  {
    float away = degrees(acos(clamp(near, -1.0, 1.0))), radius = _SunSize;
    float disc = 1.0 - smoothstep(radius, radius * (1.0 + _SunEdgeSoftness), away);
    float edge = exp(-max(away - radius, 0.0) / max(_SunEdgeGlowSize, 0.01)) * _SunEdgeGlow;
    float glow = pow(max(1.0 - (1.0 - near) / max(_SunGlowSize, 0.001), 0.0), _SunGlowFalloff) * _SunGlow;
    color += _SunColor.rgb * (disc * _SunIntensity + edge + glow * 0.5);
  }
  oColor = vec4(color * _Exposure, 1.0);
}
