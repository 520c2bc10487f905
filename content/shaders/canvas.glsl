// Elements of canvases on the screen; their colours are the screen's own.
#property texture _MainTex = white
#property vector _CanvasSize = 1 1 0 0
#pass canvas blend=alpha depth=off cull=off
#vertex
layout(location = 0) in vec3 aPosition;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aColor;
out vec2 vUv;
out vec4 vColor;
void main() {
  vUv = aUv;
  vColor = vec4(aColor.rgb * aColor.a, aColor.a);
  gl_Position = vec4(aPosition.xy * _CanvasSize.xy - 1.0, 0.0, 1.0);
}
#fragment
in vec2 vUv;
in vec4 vColor;
out vec4 oColor;
void main() { oColor = texture(_MainTex, vUv) * vColor; }
