// Smoke, sparks, flashes, lines: pictures that always face the eye.
#property texture _MainTex = white
#property color _Color = 1 1 1 1
#property float _Intensity = 1        // brighter than white where it glows
#property float _Additive = 0         // 1 adds light to what is behind: fire, sparks
#property float _Lit = 0              // 1 takes its light from sun and sky: smoke, dust
#property float _NearFade = 0         // metres before the eye within which it is gone; it is whole a third farther away
#property float _WallFade = 0 when WALLS  // metres before something solid over which it thins out
#include "frame"
#include "depth"
#pass particle blend=alpha depth=test cull=off
#vertex
layout(location = 0) in vec3 aPosition;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aColor;
out vec2 vUv;
out vec4 vColor;
out vec4 vHaze;
void main() {
  vec3 light = mix(vec3(1.0), uSunColor.rgb * 0.45 + mix(uGroundLight.rgb, uSkyLight.rgb, 0.7), _Lit);
  vUv = aUv;
  vColor = vec4(ToLinear(aColor.rgb) * _Color.rgb * light * _Intensity, aColor.a * _Color.a);
  vHaze = HazeAt(aPosition);
  vHaze.rgb *= vHaze.a * (1.0 - _Additive);
  gl_Position = uViewProjection * vec4(aPosition, 1.0);
}
#fragment
in vec2 vUv;
in vec4 vColor;
in vec4 vHaze;
out vec4 oColor;
void main() {
  vec4 picture = texture(_MainTex, vUv);
  vec3 color = ToLinear(picture.rgb / max(picture.a, 0.001)) * vColor.rgb;
  color = color * (1.0 - vHaze.a) + vHaze.rgb;
  float alpha = picture.a * vColor.a;
  if (_NearFade > 0.0) alpha *= smoothstep(_NearFade, _NearFade * 1.33, 1.0 / gl_FragCoord.w);
#ifdef WALLS
  float room = EyeDepth(texture(_CameraDepthTexture, gl_FragCoord.xy * uScreen.zw).r) - EyeDepth(gl_FragCoord.z);
  alpha *= clamp(room / _WallFade, 0.0, 1.0);
#endif
  oColor = vec4(color * alpha, alpha * (1.0 - _Additive));
}
