// Concrete that needs no coordinates of its own: slabs with tarred joints where it is level, and a wall that the sea has
// darkened where it is steep. Pieces of any size meet without a seam.
#property texture _Pattern = white repeat  // red: grit, green: stains
#property color _BaseColor = 0.7 0.68 0.62 1
#property color _WetColor = 0.15 0.22 0.18 1
#property float _Slab = 3       // metres
#property float _TideMark = -1  // height
#include "ground"
#pass paving
#fragment
void main() {
  vec3 normal = normalize(vNormal);
  vec2 at = normal.y > 0.5 ? vPosition.xz : vec2(vPosition.x + vPosition.z, vPosition.y * 3.0 + 0.6);
  vec2 slabs = at / _Slab, blur = fwidth(slabs) + 0.0001;
  // A joint that is thinner than a pixel grows pale instead of flickering.
  vec2 joints = (1.0 - smoothstep(vec2(0.004), 0.004 + blur, 0.5 - abs(fract(slabs) - 0.5))) * min(vec2(1.0), 0.008 / blur);
  float own = fract(sin(dot(floor(slabs), vec2(12.99, 78.23))) * 437.585);
  float grit = texture(_Pattern, at / 2.3).r, stain = texture(_Pattern, at / 31.0).g;
  vec3 color = _BaseColor.rgb * (0.9 + 0.17 * own) * (0.84 + 0.32 * grit) * (1.04 - 0.24 * smoothstep(0.5, 0.85, stain));
  color *= 1.0 - 0.55 * max(joints.x, joints.y);
  color = mix(color, _WetColor.rgb, step(vPosition.y, _TideMark + (grit - 0.5) * 0.5));
  Show(color, normal);
}
