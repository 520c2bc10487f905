// Evening sky: a gradient from the horizon up, haze along it, a sun with its glow, and clouds that drift.
#property color _ZenithColor = 0.10 0.36 0.62 1
#property color _HorizonColor = 1.2 0.90 0.66 1
#property color _GroundColor = 0.52 0.42 0.36 1
#property color _HorizonHazeColor = 1.3 0.80 0.42 1
#property color _SunColor = 1 0.76 0.46 1
#property float _Exposure = 1
#property float _HorizonHazeIntensity = 1.2
#property float _HorizonHaze = 1
#property float _HorizonBlend = 0.42
#property float _HorizonHazeHeight = 0.28
#property float _SunHeight = 0.3
#property float _SunAzimuth = 0
#property float _SunIntensity = 9
#property float _SunEnabled = 1
#property float _SunSize = 1.3
#property float _SunGlow = 1
#property float _SunGlowSize = 0.7
#property float _SunGlowFalloff = 2.5
#property float _SunEdgeSoftness = 0.35
#property float _SunEdgeGlow = 1.2
#property float _SunEdgeGlowSize = 3
#property float _CloudCover = 0.45     // 0: a clear sky
#property color _CloudColor = 1.15 0.80 0.56 1
#property color _CloudShade = 0.74 0.56 0.58 1
#property float _Stars = 0 when _STARS  // how bright
#keywords _SKY_SUN _HORIZON_HAZE
#include "frame"
#include "sky"
#pass sky depth=test cull=off
#vertex
out vec3 vDirection;
flat out vec3 vZenith, vHorizon, vShape, vSun;  // the same everywhere
void main() {
  float haze = _HorizonHazeIntensity;
#ifndef _HORIZON_HAZE
  if (_HorizonHaze <= 0.5) haze = 0.0;
#endif
  vZenith = sqrt(_ZenithColor.rgb);
  vHorizon = sqrt(_HorizonColor.rgb);
  vShape = SkyShape(_HorizonBlend, _HorizonHazeHeight, haze);
  float side = sqrt(max(1.0 - _SunHeight * _SunHeight, 0.0)), turn = radians(_SunAzimuth);
  vSun = vec3(sin(turn) * side, _SunHeight, cos(turn) * side);
  vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
  vec4 far = inverse(uViewProjection) * vec4(corner, 1.0, 1.0);
  vDirection = far.xyz / far.w - uCamera.xyz;
  gl_Position = vec4(corner, 1.0, 1.0);
}
#fragment
in vec3 vDirection;
flat in vec3 vZenith, vHorizon, vShape, vSun;
out vec4 oColor;

float Noise(vec2 at) {
  vec2 cell = floor(at), part = smoothstep(0.0, 1.0, at - cell);
  vec4 x = fract((cell.x + vec4(0.0, 1.0, 0.0, 1.0)) * 0.1031), y = fract((cell.y + vec4(0.0, 0.0, 1.0, 1.0)) * 0.0973);
  vec4 mixed = x * (y + 33.33) + y * (x + 33.33) + x * (x + 33.33);
  vec4 corners = fract((x + y + 2.0 * mixed) * (x + mixed));
  return mix(mix(corners.x, corners.y, part.x), mix(corners.z, corners.w, part.x), part.y);
}

float Clouds(vec2 at) { return Noise(at) * 0.56 + Noise(at * 2.7 + 7.0) * 0.28 + Noise(at * 7.3) * 0.16; }

// A flat layer of long streaks, lit from below where they are thin and dusky where they are thick.
vec3 BehindClouds(vec3 sky, vec3 direction) {
  vec2 at = direction.xz / (direction.y + 0.1) * vec2(1.3, 3.4) + vec2(uCamera.w * 0.006 + 3.0, 11.0);
  float thick = Clouds(at + vec2(0.0, at.x * 0.35)) - (0.82 - _CloudCover * 0.6);
  vec3 cloud = mix(_CloudColor.rgb, _CloudShade.rgb, clamp(thick * 3.0 + (direction.y - 0.25) * 2.0, 0.0, 1.0));
  return mix(sky, cloud, smoothstep(0.0, 0.13, thick) * smoothstep(0.04, 0.2, direction.y) * 0.85);
}

// One in some of the squares of a net that is thrown over the sky.
float Stars(vec3 direction) {
  vec2 at = vec2(atan(direction.x, direction.z), direction.y) * 70.0, cell = floor(at);
  vec3 chance = vec3(Noise(cell + 300.0), Noise(cell + 517.0), Noise(cell + 733.0));
  float near = 1.0 - smoothstep(0.0, 0.1, distance(at - cell, 0.2 + 0.6 * chance.xy));
  return near * pow(chance.z, 24.0) * smoothstep(0.05, 0.25, direction.y);
}

void main() {
  vec3 direction = normalize(vDirection);
  float up = direction.y, near = dot(direction, vSun);
  vec3 color = SkyGradient(up, near, vZenith, vHorizon, _GroundColor.rgb, _HorizonHazeColor.rgb, vShape);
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
#ifdef _STARS
  color += Stars(direction) * _Stars;
#endif
  if (up > 0.04 && _CloudCover > 0.0) color = BehindClouds(color, direction);
  oColor = vec4(color * _Exposure, 1.0);
}
