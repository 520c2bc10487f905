// Still water on the ground: it mirrors the haze and the sun, the more the flatter one looks. A mesh's dark parts are its wet edge.
#property color _DeepColor = 0.2 0.23 0.24 1
#include "mesh"
#pass puddle blend=alpha depth=test
#vertex
out vec3 vPosition;
out float vWater;
void main() {
  vec3 normal;
  Place(vPosition, normal);
  vWater = step(0.6, aShade.r);
  gl_Position = uViewProjection * vec4(vPosition, 1.0);
}
#fragment
in vec3 vPosition;
in float vWater;
out vec4 oColor;
void main() {
  vec3 ray = reflect(normalize(vPosition - uCamera.xyz), vec3(0.0, 1.0, 0.0));
  ray.y += 0.012 * sin(vPosition.z * 11.0 + sin(vPosition.x * 4.0) * 2.0 - uCamera.w * 1.6);
  float near = max(dot(normalize(ray), uSunDirection.xyz), 0.0), flatness = 1.0 - clamp(ray.y * 1.5, 0.0, 1.0);
  vec3 sky = mix(uSkyLight.rgb * 0.6, mix(uFogColor.rgb, uFogSun.rgb, pow(near, 12.0)), flatness) + uSunColor.rgb * pow(near, 400.0) * 0.4;
  vec4 haze = HazeAt(vPosition);
  vec3 color = mix(mix(_DeepColor.rgb, sky, (0.35 + 0.6 * flatness) * vWater), haze.rgb, haze.a);
  float alpha = mix(0.3, 0.9, vWater);
  oColor = vec4(color * alpha, alpha);
}
