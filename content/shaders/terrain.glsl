// Ground that needs no coordinates of its own: its pattern is thrown on it from above and from two sides, so that pieces of
// any shape meet without a seam. What is level is gravel and moss, what is steep is rock.
#property texture _Pattern = white repeat  // red: gravel, green: where moss grows, blue: rock
#property vector _Metres = 4 46 9 0        // after which each of the three repeats
#property color _BaseColor = 0.6 0.6 0.55 1
#property color _MossColor = 0.45 0.55 0.3 1
#property color _RockColor = 0.5 0.5 0.55 1
#property float _MossCover = 0.4                        // 0 to 1
#property vector _TriplanarProjectionOffset = 0 0 0 0   // for ground that is moved: how far it has come, backwards
#include "ground"
#pass terrain
#fragment
void main() {
  vec3 at = vPosition + _TriplanarProjectionOffset.xyz, normal = normalize(vNormal);
  float gravel = texture(_Pattern, at.xz / _Metres.x).r, growth = texture(_Pattern, at.xz / _Metres.y).g;
  growth = mix(growth, 0.55, smoothstep(40.0, 130.0, distance(vPosition, uCamera.xyz)));  // from afar it would be speckles
  float edge = 1.0 - _MossCover + (gravel - 0.5) * 0.2;
  vec3 level = mix(_BaseColor.rgb * (0.45 + 1.1 * gravel) * (1.25 - 0.5 * growth),
                   _MossColor.rgb * (0.8 + 0.4 * gravel) * (1.75 - 1.2 * growth), smoothstep(edge - 0.09, edge + 0.02, growth));

  // Faces are flat: each takes the one side that it looks to most.
  float beds = texture(_Pattern, (abs(normal.x) > abs(normal.z) ? at.zy : at.xy) / _Metres.z).b;
  vec3 color = mix(_RockColor.rgb * (0.45 + beds), level, smoothstep(0.62, 0.8, normal.y + (growth - 0.5) * 0.3));
  Show(color, normal);
}
