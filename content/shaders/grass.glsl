// Blades that bend in gusts. They are many and thin: all is worked out at their corners, and no shadows fall on them.
#property color _RootColor = 0.3 0.4 0.2 1
#property color _TipColor = 0.6 0.7 0.35 1
#property color _DryColor = 0.8 0.75 0.45 1  // the tips of some tufts
#property float _Height = 0.4                // of the mesh
#property vector _Wind = 0.1 0 0.04 1        // metres that a gust moves a tip; how fast gusts come
#include "mesh"
#pass grass cull=off
#vertex
centroid out vec3 vColor;
void main() {
  vec3 position, normal, root = vec3(aRow0.w, aRow1.w, aRow2.w);
  Place(position, normal);
  float up = clamp(aPosition.y / _Height, 0.0, 1.0), time = uCamera.w * _Wind.w;
  float along = dot(root.xz, normalize(_Wind.xz + 0.0001));
  float gust = 0.5 + 0.5 * sin(along * 0.9 - time * 1.9 + sin(root.z * 0.5 + root.x * 0.3) * 1.5);
  float flutter = sin(time * 6.0 + position.x * 13.0 + position.z * 7.0) * 0.22;
  position += _Wind.xyz * (up * (gust * gust + flutter * (0.4 + gust)));

  float dry = smoothstep(0.45, 1.0, fract(root.x * 7.31 + root.z * 3.77));
  vec3 paint = mix(_RootColor.rgb, mix(_TipColor.rgb, _DryColor.rgb, dry), up) * aShade.rgb;
  // The sun shines through their tips, and a gust turns them to the light.
  float against = max(dot(normalize(position - uCamera.xyz), uSunDirection.xyz), 0.0);
  vec3 light = uSkyLight.rgb + uSunColor.rgb * (max(uSunDirection.y, 0.0) * 0.5 + up * (0.12 * against + 0.08 * gust));
  vec4 haze = HazeAt(position);
  vColor = mix(paint * light, haze.rgb, haze.a);
  gl_Position = uViewProjection * vec4(position, 1.0);
}
#fragment
centroid in vec3 vColor;
out vec4 oColor;
void main() { oColor = vec4(vColor, 1.0); }
