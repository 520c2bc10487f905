// What stands between the sun and the world: depth alone.
#include "mesh"
#pass shadow color=off cull=off
#vertex
void main() {
  vec3 position, normal;
  Place(position, normal);
  gl_Position = uViewProjection * vec4(position, 1.0);
}
#fragment
void main() {}
