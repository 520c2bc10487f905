// Several pictures on canvases at once: a corner's depth says which one it shows.
#property texture _MainTex = white
#property texture _Picture1 = white
#property texture _Picture2 = white
#property texture _Picture3 = white
#property texture _Picture4 = white
#property texture _Picture5 = white
#property texture _Picture6 = white
#property texture _Picture7 = white
#property vector _CanvasSize = 1 1 0 0
#pass canvas blend=alpha depth=off cull=off
#vertex
layout(location = 0) in vec3 aPosition;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aColor;
out vec2 vUv;
out vec4 vColor;
flat out float vPicture;
void main() {
  vUv = aUv;
  vPicture = aPosition.z;
  vColor = vec4(aColor.rgb * aColor.a, aColor.a);
  gl_Position = vec4(aPosition.xy * _CanvasSize.xy - 1.0, 0.0, 1.0);
}
#fragment
in vec2 vUv;
in vec4 vColor;
flat in float vPicture;
out vec4 oColor;
vec4 Shown() {
  if (vPicture < 0.5) return texture(_MainTex, vUv);
  if (vPicture < 1.5) return texture(_Picture1, vUv);
  if (vPicture < 2.5) return texture(_Picture2, vUv);
  if (vPicture < 3.5) return texture(_Picture3, vUv);
  if (vPicture < 4.5) return texture(_Picture4, vUv);
  if (vPicture < 5.5) return texture(_Picture5, vUv);
  if (vPicture < 6.5) return texture(_Picture6, vUv);
  return texture(_Picture7, vUv);
}
void main() { oColor = Shown() * vColor; }
