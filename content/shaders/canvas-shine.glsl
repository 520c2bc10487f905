// An element of a canvas with a band of light on it. _Band: where its middle crosses the screen's lower edge and how far
// it reaches to each side, in pixels; its slant; its brightness.
#property texture _MainTex = white
#property vector _CanvasSize = 1 1 0 0
#property vector _Band = 0 1 0 0
#pass canvas blend=alpha depth=off cull=off
#vertex
layout(location = 0) in vec3 aPosition;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aColor;
out vec2 vUv;
out vec4 vColor;
out float vAcross;
void main() {
  vUv = aUv;
  vColor = vec4(aColor.rgb * aColor.a, aColor.a);
  vAcross = (aPosition.x - aPosition.y * _Band.z - _Band.x) / _Band.y;
  gl_Position = vec4(aPosition.xy * _CanvasSize.xy - 1.0, 0.0, 1.0);
}
#fragment
in vec2 vUv;
in vec4 vColor;
in float vAcross;
out vec4 oColor;
void main() {
  oColor = texture(_MainTex, vUv) * vColor;
  oColor.rgb = mix(oColor.rgb, vec3(oColor.a), _Band.w * (1.0 - smoothstep(0.3, 1.0, abs(vAcross))));
}
