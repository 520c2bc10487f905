// On a cone 1 m long along z: a lamp's light in the air. It is thickest where one looks through its middle, and fades with its length.
#property color _BaseColor = 1 1 1 1
#include "mesh"
#pass beam blend=alpha depth=test
#vertex
out vec3 vNormal;
out vec3 vToEye;
out float vFar;
void main() {
  vec3 position;
  Place(position, vNormal);
  vToEye = uCamera.xyz - position;
  vFar = aPosition.z;
  gl_Position = uViewProjection * vec4(position, 1.0);
}
#fragment
in vec3 vNormal;
in vec3 vToEye;
in float vFar;
out vec4 oColor;
void main() {
  float facing = abs(dot(normalize(vNormal), normalize(vToEye))), left = clamp(1.0 - vFar, 0.0, 1.0);
  oColor = vec4(_BaseColor.rgb * (_BaseColor.a * facing * left * left * smoothstep(0.5, 3.0, length(vToEye))), 0.0);
}
