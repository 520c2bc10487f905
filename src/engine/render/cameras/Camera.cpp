/*
 * Keeps the list of enabled cameras and does the arithmetic between the world and the picture.
 * View comes from the object's pose, Projection from the lens fields and PixelSize; WorldToScreen
 * goes through both, and ScreenToRay goes the way back. Frustum takes its planes out of the
 * product of the two and tests boxes against them.
 */
#include "engine/render/cameras/Camera.h"

#include <algorithm>

#include "engine/device/Screen.h"

namespace engine {

namespace {
// Borrowed pointers: OnEnable puts a camera in, OnDisable takes it out.
std::vector<Camera*> all;
}

Event<Camera*> Camera::BeforeDraw;

// Order may change at any time, so it is checked on each call and sorted only when needed. Equal
// numbers keep the order of enabling. The list is the live one: enabling or disabling a camera
// while walking through it breaks the walk.
const std::vector<Camera*>& Camera::All() {
  auto before = [](const Camera* a, const Camera* b) { return a->Order < b->Order; };
  if (!std::is_sorted(all.begin(), all.end(), before)) std::stable_sort(all.begin(), all.end(), before);
  return all;
}
void Camera::OnEnable() { all.push_back(this); }
void Camera::OnDisable() { std::erase(all, this); }

// Keeps Projection finite: the tangent of half of Fov stays usable, and Far - Near, by which it
// divides, stays above 0. Near comes first because Far is measured from it.
void Camera::OnValidate() {
  Fov = Clamp(Fov, 1.f, 179.f);
  Near = std::max(Near, 0.01f);
  Far = std::max(Far, Near + 0.1f);
}

Camera* Camera::Main() {
  for (Camera* camera : All())
    if (!camera->Target && !camera->Overlay) return camera;
  return nullptr;
}

Int2 Camera::PixelSize() const { return Target ? Target->Size() : Screen::Size(); }

// The inverse of the pose, stored column by column: the rotation transposed, then the position
// projected on each axis. The forward axis is negated, so that a point 10 metres ahead gets z =
// -10.
Mat4 Camera::View() const {
  const Pose& at = Self()->World();
  Vec3 x = at.Rotation.Right(), y = at.Rotation.Up(), z = at.Rotation.Forward(), p = at.Position;
  return {{x.x, y.x, -z.x, 0, x.y, y.y, -z.y, 0, x.z, y.z, -z.z, 0, -Dot(x, p), -Dot(y, p), Dot(z, p), 1}};
}

Mat4 Camera::Projection() const {
  Int2 size = PixelSize();
  float aspect = float(std::max(size.x, 1)) / float(std::max(size.y, 1)), depth = Far - Near;
  if (Orthographic)
    return {{1 / (Size * aspect), 0, 0, 0, 0, 1 / Size, 0, 0, 0, 0, -2 / depth, 0, 0, 0, -(Far + Near) / depth, 1}};
  float scale = 1 / std::tan(Fov / 2 * DegToRad);
  // The -1 puts the distance ahead into clip.w, and dividing by that makes far things small. With
  // Fov 90, scale is 1.
  return {{scale / aspect, 0, 0, 0, 0, scale, 0, 0, 0, 0, -(Far + Near) / depth, -1, 0, 0, -2 * Far * Near / depth, 0}};
}

Vec3 Camera::WorldToScreen(Vec3 point) const {
  Vec4 seen = View() * Vec4{point.x, point.y, point.z, 1};
  Vec4 clip = Projection() * seen;
  if (std::abs(clip.w) < 1e-6f) clip.w = clip.w < 0 ? -1e-6f : 1e-6f;  // beside the eye
  Int2 size = PixelSize();
  return {(clip.x / clip.w * 0.5f + 0.5f) * float(size.x), (clip.y / clip.w * 0.5f + 0.5f) * float(size.y), -seen.z};
}

// Dividing by m[0] and m[5] undoes the projection. With a perspective, x and y are offsets one
// metre ahead; orthographic, they are metres from the middle and shift the origin: with Size 5,
// m[5] is 0.2 and the top edge lies 5 metres up.
ViewRay Camera::ScreenToRay(Vec2 pixels) const {
  Int2 size = PixelSize();
  Mat4 projection = Projection();
  float x = (pixels.x / float(std::max(size.x, 1)) * 2 - 1) / projection.m[0],
        y = (pixels.y / float(std::max(size.y, 1)) * 2 - 1) / projection.m[5];
  const Pose& at = Self()->World();
  if (Orthographic) return {at.Position + at.Rotation * Vec3{x, y, 0}, at.Rotation.Forward()};
  return {at.Position, (at.Rotation * Vec3{x, y, 1}).Normalized()};
}

void Camera::Describe(Type<Camera>& type) {
  type.Field("Fov", &Camera::Fov);
  type.Field("Near", &Camera::Near);
  type.Field("Far", &Camera::Far);
  type.Field("Orthographic", &Camera::Orthographic);
  type.Field("Size", &Camera::Size);
  type.Field("Mask", &Camera::Mask);
  type.Field("LayerFar", &Camera::LayerFar);
  type.Field("Order", &Camera::Order);
  type.Field("Kind", &Camera::Kind);
  type.Field("Overlay", &Camera::Overlay);
  type.Field("Background", &Camera::Background);
  type.Field("Target", &Camera::Target);
  type.Operation("SetFov", &Camera::SetFov);
}

// Each plane is the matrix's last row plus or minus row 0, 1 or 2. Dividing by the normal's length
// turns plane.w into a true distance, which Touches relies on.
Frustum Frustum::Of(const Mat4& viewProjection) {
  const float* m = viewProjection.m;
  auto row = [m](int i, float sign) {
    Vec4 plane{m[3] + sign * m[i], m[7] + sign * m[4 + i], m[11] + sign * m[8 + i], m[15] + sign * m[12 + i]};
    float length = Vec3{plane.x, plane.y, plane.z}.Length();
    return Vec4{plane.x / length, plane.y / length, plane.z / length, plane.w / length};
  };
  return {{row(0, 1), row(0, -1), row(1, 1), row(1, -1), row(2, 1), row(2, -1)}};
}

// reach is how far the box extends along the normal. Only a box wholly outside one plane is
// refused, so one just past a corner may still pass.
bool Frustum::Touches(const Bounds& box) const {
  for (const Vec4& plane : Planes) {
    Vec3 normal{plane.x, plane.y, plane.z};
    float reach =
        std::abs(normal.x) * box.Extents.x + std::abs(normal.y) * box.Extents.y + std::abs(normal.z) * box.Extents.z;
    if (Dot(normal, box.Center) + plane.w + reach < 0) return false;
  }
  return true;
}

}  // namespace engine
