// Smooths the steps along edges: looks for an edge's direction and blurs along it.
#include "full"
#pass edges depth=off cull=off
#vertex
#fragment
void main() {
  vec2 pixel = 1.0 / vec2(textureSize(_BlitTexture, 0));
  vec4 here = texture(_BlitTexture, vUv);
  const vec3 Luma = vec3(0.299, 0.587, 0.114);
  float leftLow = dot(texture(_BlitTexture, vUv - pixel).rgb, Luma);
  float rightHigh = dot(texture(_BlitTexture, vUv + pixel).rgb, Luma);
  float rightLow = dot(texture(_BlitTexture, vUv + vec2(pixel.x, -pixel.y)).rgb, Luma);
  float leftHigh = dot(texture(_BlitTexture, vUv + vec2(-pixel.x, pixel.y)).rgb, Luma);
  float middle = dot(here.rgb, Luma);
  float low = min(middle, min(min(leftLow, rightLow), min(leftHigh, rightHigh)));
  float high = max(middle, max(max(leftLow, rightLow), max(leftHigh, rightHigh)));

  vec2 along = vec2(leftLow + rightLow - leftHigh - rightHigh, leftHigh + leftLow - rightHigh - rightLow);
  float reduce = max((leftLow + rightLow + leftHigh + rightHigh) * 0.03125, 0.0078125);
  along = clamp(along / (min(abs(along.x), abs(along.y)) + reduce), -8.0, 8.0) * pixel;
  vec4 near = 0.5 * (texture(_BlitTexture, vUv - along / 6.0) + texture(_BlitTexture, vUv + along / 6.0));
  vec4 wide = near * 0.5 + 0.25 * (texture(_BlitTexture, vUv - along * 0.5) + texture(_BlitTexture, vUv + along * 0.5));
  float luma = dot(wide.rgb, Luma);
  oColor = luma < low || luma > high ? near : wide;
}
#pass over depth=off cull=off blend=alpha
#vertex
#fragment
void main() { oColor = texture(_BlitTexture, vUv); }
