// Open water on a flat mesh: two fields of facets that drift through each other, and a swell. Crests break white and glitter.
#property texture _Pattern = white repeat  // green: facets, red: grit
#property color _DeepColor = 0.02 0.3 0.4 1
#property color _LightColor = 0.1 0.6 0.6 1
#include "mesh"
#include "lighting"
#pass sea
#vertex
out vec3 vPosition;
void main() {
  vec3 normal;
  Place(vPosition, normal);
  gl_Position = uViewProjection * vec4(vPosition, 1.0);
}
#fragment
in vec3 vPosition;
out vec4 oColor;
void main() {
  float time = uCamera.w, far = distance(vPosition, uCamera.xyz);
  vec2 at = vPosition.xz + 0.22 * sin(vPosition.zx * vec2(0.9, 0.7) + time * vec2(1.3, 1.7));
  float one = texture(_Pattern, (at + time * vec2(0.5, 0.3)) / 23.0).g, other = texture(_Pattern, (at.yx - time * vec2(0.45, 0.2)) / 37.0).g;
  float swell = sin(dot(at, vec2(0.21, 0.36)) + time * 1.1 + other * 4.0) / (1.0 + far * 0.01);
  float wave = (one + other) * 0.5 + swell * 0.09;

  vec3 color = mix(_DeepColor.rgb, _LightColor.rgb, smoothstep(0.3, 0.7, wave - smoothstep(40.0, 300.0, far) * 0.14));
  float sun = SunShadow(vPosition, vec3(0.0, 1.0, 0.0));
  color = mix(color, vec3(0.75), smoothstep(0.73, 0.76, wave) * 0.7) * (uSkyLight.rgb + uSunColor.rgb * uSunDirection.y * (0.35 + 0.65 * sun));
  float glitter = texture(_Pattern, (at - time * 0.4) / 19.0).r * texture(_Pattern, (at.yx + time * 0.3) / 27.0).r;
  color += uSunColor.rgb * sun * smoothstep(0.34, 0.4, glitter) * smoothstep(0.45, 0.6, wave);
  vec4 haze = HazeAt(vPosition);
  oColor = vec4(mix(color, haze.rgb, haze.a), 1.0);
}
