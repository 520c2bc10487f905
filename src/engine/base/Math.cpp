/*
 * Does the arithmetic behind vectors, rotations, poses, matrices, bounds, smoothing and noise.
 * Nothing is kept between calls: results come from the arguments, and smoothing carries its
 * velocity in a variable that the caller passes back each time. Rotations are built from unit axes
 * and brought back to unit length after blending, because inverting by conjugate holds for unit
 * rotations. Lengths too short to divide by mostly lead to a fixed answer such as zero or
 * identity. Scalar and vector smoothing share one spring step, and each then adds its own stop at
 * the target.
 */
#include "engine/base/Math.h"

#include <algorithm>
#include <cfloat>
#include <glm/gtc/type_ptr.hpp>
#include <glm/matrix.hpp>

namespace engine {

namespace {

constexpr float ShortestLength = 0.00001f;

// An axis with a zero divisor gives 0 instead of infinity or NaN, so a pose flattened on one axis
// still has a finite inverse.
Vec3 Divide(Vec3 a, Vec3 b) { return {b.x ? a.x / b.x : 0, b.y ? a.y / b.y : 0, b.z ? a.z / b.z : 0}; }

// One added turn is enough because the callers pass results of asin and atan2, which lie within
// half a turn of 0: -90 becomes 270.
float ToDegrees360(float radians) {
  float degrees = radians * RadToDeg;
  return degrees < 0 ? degrees + 360 : degrees;
}

}  // namespace

Vec2 Vec2::Normalized() const {
  float length = Length();
  return length > ShortestLength ? *this / length : Vec2{};
}

Vec3 Vec3::Normalized() const {
  float length = Length();
  return length > ShortestLength ? *this / length : Vec3{};
}

Color Color::ToLinear() const {
  auto channel = [](float c) { return c <= 0.04045f ? c / 12.92f : std::pow((c + 0.055f) / 1.055f, 2.4f); };
  return {channel(r), channel(g), channel(b), a};
}

Quat Quat::Euler(float pitch, float yaw, float roll) {
  return AngleAxis(yaw, Vec3::Up) * AngleAxis(pitch, Vec3::Right) * AngleAxis(roll, Vec3::Forward);
}

Quat Quat::AngleAxis(float degrees, Vec3 axis) {
  axis = axis.Normalized();
  float half = degrees * DegToRad / 2, s = std::sin(half);
  return axis == Vec3{} ? Quat{} : Quat{axis.x * s, axis.y * s, axis.z * s, std::cos(half)};
}

Quat Quat::FromTo(Vec3 from, Vec3 to) {
  from = from.Normalized();
  to = to.Normalized();
  float cosine = Dot(from, to);
  if (from == Vec3{} || to == Vec3{} || cosine > 0.9999999f) return {};
  // For opposite directions the cross product vanishes and gives no axis. Any perpendicular one
  // will do for a half turn; switching to Up when from lies near x keeps the product below from
  // vanishing too.
  if (cosine < -0.999999f) {
    Vec3 side = Cross(from, std::abs(from.x) < 0.9f ? Vec3::Right : Vec3::Up);
    return AngleAxis(180, side);
  }
  // The cross product has length sin a and w is 1 + cos a, which stand in the ratio of sin(a/2) to
  // cos(a/2). Normalising therefore gives the half-angle form without trigonometry: for 90 degrees
  // both are 1 and become 0.7071.
  Vec3 axis = Cross(from, to);
  return Quat{axis.x, axis.y, axis.z, 1 + cosine}.Normalized();
}

Quat Quat::Look(Vec3 forward, Vec3 up) {
  forward = forward.Normalized();
  if (forward == Vec3{}) return {};
  Vec3 right = Cross(up, forward);
  if (right.SqrLength() < 1e-10f) return FromTo(Vec3::Forward, forward);
  right = right.Normalized();
  // The given up is only a hint; this one is square to both other axes, as the matrix below needs.
  up = Cross(forward, right);
  // From the matrix with the columns right, up, forward.
  float trace = right.x + up.y + forward.z;
  // The trace is 4w² - 1, so here w is above one half and s, which is 4w, is a good divisor. The
  // other branches divide by the largest of x, y and z instead: a half turn about x has trace -1
  // and gives s = 4, x = 1.
  if (trace > 0) {
    float s = std::sqrt(trace + 1) * 2;
    return {(up.z - forward.y) / s, (forward.x - right.z) / s, (right.y - up.x) / s, s / 4};
  }
  if (right.x > up.y && right.x > forward.z) {
    float s = std::sqrt(1 + right.x - up.y - forward.z) * 2;
    return {s / 4, (up.x + right.y) / s, (forward.x + right.z) / s, (up.z - forward.y) / s};
  }
  if (up.y > forward.z) {
    float s = std::sqrt(1 + up.y - right.x - forward.z) * 2;
    return {(up.x + right.y) / s, s / 4, (forward.y + up.z) / s, (forward.x - right.z) / s};
  }
  float s = std::sqrt(1 + forward.z - right.x - up.y) * 2;
  return {(forward.x + right.z) / s, (forward.y + up.z) / s, s / 4, (right.y - up.x) / s};
}

Vec3 Quat::EulerAngles() const {
  Vec3 forward = Forward();
  float pitch = std::asin(Clamp(-forward.y, -1.f, 1.f));
  if (std::abs(forward.y) > 0.99999f) {  // straight up or down: roll and yaw are one turn
    Vec3 right = Right();
    return {ToDegrees360(pitch), ToDegrees360(std::atan2(-right.z, right.x)), 0};
  }
  float yaw = std::atan2(forward.x, forward.z);
  // Yaw doesn't change heights, and both heights carry the same factor cos(pitch), which cancels
  // in atan2.
  float roll = std::atan2(Right().y, Up().y);
  return {ToDegrees360(pitch), ToDegrees360(yaw), ToDegrees360(roll)};
}

Quat Quat::Normalized() const {
  float length = std::sqrt(Dot(*this, *this));
  return length > 1e-12f ? Quat{x / length, y / length, z / length, w / length} : Quat{};
}

float Angle(Quat a, Quat b) {
  // A quaternion and its negative are the same rotation, hence the absolute value. Rotations less
  // than about 0.16 degrees apart count as equal, which makes RotateTowards land on its target.
  float dot = std::min(std::abs(Dot(a, b)), 1.f);
  return dot > 0.999999f ? 0 : std::acos(dot) * 2 * RadToDeg;
}

Vec3 Pose::PointInverse(Vec3 world) const { return Divide(Rotation.Inverse() * (world - Position), Scale); }

Pose Pose::Inverse() const {
  Quat back = Rotation.Inverse();
  Vec3 scale = Divide(Vec3::One, Scale);
  // Point scales before it rotates, while undoing a pose needs the scale last; the two orders
  // agree when the scale is uniform. PointInverse divides last and so doesn't depend on that.
  return {scale * (back * -Position), back, scale};
}

Mat4 Mat4::Of(const Pose& pose) {
  Vec3 x = pose.Rotation.Right() * pose.Scale.x, y = pose.Rotation.Up() * pose.Scale.y,
       z = pose.Rotation.Forward() * pose.Scale.z, p = pose.Position;
  return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, p.x, p.y, p.z, 1}};
}

Mat4 Mat4::Inverse() const {
  glm::mat4 inverse = glm::inverse(glm::make_mat4(m));
  Mat4 result;
  std::copy_n(glm::value_ptr(inverse), 16, result.m);
  return result;
}

Vec4 Mat4::operator*(Vec4 v) const {
  auto row = [&](int r) { return m[r] * v.x + m[4 + r] * v.y + m[8 + r] * v.z + m[12 + r] * v.w; };
  return {row(0), row(1), row(2), row(3)};
}

Vec3 Mat4::Point(Vec3 p) const {
  Vec4 v = *this * Vec4{p.x, p.y, p.z, 1};
  return v.w == 0 || v.w == 1 ? Vec3{v.x, v.y, v.z} : Vec3{v.x, v.y, v.z} / v.w;
}

Vec3 Mat4::Direction(Vec3 d) const {
  Vec4 v = *this * Vec4{d.x, d.y, d.z, 0};
  return {v.x, v.y, v.z};
}

Mat4 Mat4::operator*(const Mat4& b) const {
  Mat4 result;
  for (int column = 0; column < 4; ++column)
    for (int row = 0; row < 4; ++row) {
      float sum = 0;
      for (int k = 0; k < 4; ++k) sum += m[k * 4 + row] * b.m[column * 4 + k];
      result.m[column * 4 + row] = sum;
    }
  return result;
}

Bounds Bounds::Around(const Bounds& other) const {
  Vec3 a = Min(), b = other.Min(), c = Max(), d = other.Max();
  return Of({std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)},
            {std::max(c.x, d.x), std::max(c.y, d.y), std::max(c.z, d.z)});
}

Bounds Bounds::Placed(const Pose& pose) const {
  // The three half edges of the turned box. Their absolute parts add up per world axis: a box with
  // extents of 1 turned 45 degrees about y reaches 1.414 along x and z. Negative scales still give
  // positive extents.
  Vec3 e = Extents * pose.Scale, x = pose.Rotation.Right() * e.x, y = pose.Rotation.Up() * e.y,
       z = pose.Rotation.Forward() * e.z;
  return {pose.Point(Center),
          {std::abs(x.x) + std::abs(y.x) + std::abs(z.x), std::abs(x.y) + std::abs(y.y) + std::abs(z.y),
           std::abs(x.z) + std::abs(y.z) + std::abs(z.z)}};
}

Vec3 Bounds::Nearest(Vec3 p) const {
  Vec3 low = Min(), high = Max();
  return {Clamp(p.x, low.x, high.x), Clamp(p.y, low.y, high.y), Clamp(p.z, low.z, high.z)};
}

float Repeat(float value, float length) {
  if (length <= 0) return 0;
  // Rounding down, not towards zero, brings negative values into the range: -30 with a length of
  // 360 gives 330.
  return Clamp(value - std::floor(value / length) * length, 0.f, length);
}

// With a length of 5, a value of 7 is 2 past the turning point and gives 3.
float PingPong(float value, float length) { return length - std::abs(Repeat(value, length * 2) - length); }

float DeltaAngle(float from, float to) {
  // From 350 to 10 the difference of -340 wraps to 20; from 10 to 350 it wraps to 340 and becomes
  // -20.
  float delta = Repeat(to - from, 360);
  return delta > 180 ? delta - 360 : delta;
}

bool Approximately(float a, float b) {
  return std::abs(b - a) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * FLT_TRUE_MIN);
}

int RoundToInt(float value) {
  // Converting NaN or an out-of-range float to int is undefined, so these cases go first.
  // 2147483648 is the first float above the int range.
  if (std::isnan(value)) return 0;
  if (value >= 2147483648.f) return INT32_MAX;
  if (value <= -2147483648.f) return INT32_MIN;
  return int(std::nearbyint(value));
}

float MoveTowards(float value, float target, float step) {
  float way = target - value;
  return std::abs(way) <= step ? target : value + std::copysign(step, way);
}

namespace {

template <class V>
V MoveVector(V value, V target, float step) {
  V way = target - value;
  float length = way.Length();
  return length <= step || length == 0 ? target : value + way * (step / length);
}

template <class V, class Length>
V Smooth(V value, V target, V& velocity, float smoothTime, float step, float maxSpeed, Length length) {
  if (step <= 0) return value;
  smoothTime = std::max(0.0001f, smoothTime);
  float omega = 2 / smoothTime, x = omega * step;
  // Approximates e^-x, at x = 1 with 0.3683 against 0.3679. It stays between 0 and 1 for any
  // positive step, so a long frame can't make the spring blow up.
  float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  V way = value - target;
  float limit = maxSpeed * smoothTime, far = length(way);
  // Speed is limited by aiming at a nearer point: with maxSpeed 3 and smoothTime 1, a run from 0
  // to 10 heads for 3 in this step.
  if (far > limit) way = way * (limit / far);
  V reachable = value - way;
  // Needs the old velocity, so it comes before the update. From 0 to 10 at rest, with smoothTime 1
  // and step 0.5, change is -10, velocity becomes 7.37 and the result 2.63.
  V change = (velocity + way * omega) * step;
  velocity = (velocity - change * omega) * decay;
  V result = reachable + (way + change) * decay;
  return result;
}

}  // namespace

Vec2 MoveTowards(Vec2 value, Vec2 target, float step) { return MoveVector(value, target, step); }
Vec3 MoveTowards(Vec3 value, Vec3 target, float step) { return MoveVector(value, target, step); }

Quat RotateTowards(Quat value, Quat target, float degrees) {
  float angle = Angle(value, target);
  return angle == 0 || angle <= degrees ? target : SlerpUnclamped(value, target, degrees / angle);
}

float SmoothDamp(float value, float target, float& velocity, float smoothTime, float step, float maxSpeed) {
  float result = Smooth(value, target, velocity, smoothTime, step, maxSpeed, [](float v) { return std::abs(v); });
  // Without the test of step, a step of 0 would clear the velocity of a value that is just passing
  // its target.
  if (step > 0 && (target - value > 0) == (result > target)) {  // never past the target
    velocity = 0;
    return target;
  }
  return result;
}

float SmoothDampAngle(float value, float target, float& velocity, float smoothTime, float step, float maxSpeed) {
  // The target is restated within half a turn of value, so 350 towards 10 runs to 370. The result
  // isn't wrapped.
  return SmoothDamp(value, value + DeltaAngle(value, target), velocity, smoothTime, step, maxSpeed);
}

namespace {

template <class V>
V SmoothVector(V value, V target, V& velocity, float smoothTime, float step, float maxSpeed) {
  V result = Smooth(value, target, velocity, smoothTime, step, maxSpeed, [](V v) { return v.Length(); });
  // Past the target means further along the line from value to target; a sideways swing is let
  // through.
  if (step > 0 && Dot(target - value, result - target) > 0) {
    velocity = {};
    return target;
  }
  return result;
}

}  // namespace

Vec2 SmoothDamp(Vec2 value, Vec2 target, Vec2& velocity, float smoothTime, float step, float maxSpeed) {
  return SmoothVector(value, target, velocity, smoothTime, step, maxSpeed);
}

Vec3 SmoothDamp(Vec3 value, Vec3 target, Vec3& velocity, float smoothTime, float step, float maxSpeed) {
  return SmoothVector(value, target, velocity, smoothTime, step, maxSpeed);
}

Color Lerp(const Color& a, const Color& b, float t) {
  t = Clamp01(t);
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

Quat Slerp(Quat a, Quat b, float t) { return SlerpUnclamped(a, b, Clamp01(t)); }

Quat SlerpUnclamped(Quat a, Quat b, float t) {
  float dot = Dot(a, b);
  // Of the two quaternions for the same rotation, the one nearer to a gives the short way.
  if (dot < 0) {
    b = {-b.x, -b.y, -b.z, -b.w};
    dot = -dot;
  }
  float u = 1 - t, v = t;
  // Closer than this, the sine nears 0 and dividing by it loses precision; plain weights are near
  // enough once normalised.
  if (dot < 0.9995f) {
    float angle = std::acos(dot), s = std::sin(angle);
    u = std::sin(u * angle) / s;
    v = std::sin(v * angle) / s;
  }
  return Quat{a.x * u + b.x * v, a.y * u + b.y * v, a.z * u + b.z * v, a.w * u + b.w * v}.Normalized();
}

Quat Nlerp(Quat a, Quat b, float t) {
  t = Clamp01(t);
  float u = 1 - t, v = Dot(a, b) < 0 ? -t : t;
  return Quat{a.x * u + b.x * v, a.y * u + b.y * v, a.z * u + b.z * v, a.w * u + b.w * v}.Normalized();
}

float Angle(Vec3 a, Vec3 b) {
  float lengths = std::sqrt(a.SqrLength() * b.SqrLength());
  return lengths < 1e-15f ? 0 : std::acos(Clamp(Dot(a, b) / lengths, -1.f, 1.f)) * RadToDeg;
}

float SignedAngle(Vec3 from, Vec3 to, Vec3 axis) {
  float angle = Angle(from, to);
  // Forward to Right about Up gives +90, in line with positive yaw.
  return Dot(axis, Cross(from, to)) < 0 ? -angle : angle;
}

// The normal may have any length; a zero one leaves v as it is.
Vec3 ProjectOnPlane(Vec3 v, Vec3 normal) { return v - Project(v, normal); }

Vec3 Project(Vec3 v, Vec3 onto) {
  float square = onto.SqrLength();
  return square < 1e-15f ? Vec3{} : onto * (Dot(v, onto) / square);
}

float PerlinNoise(float x, float y) {
  // Hashes a grid corner to a fixed direction and takes the height of that slope at the offset
  // from the corner. The offset is 0 at the corner itself, so whole coordinates give exactly 0.5.
  auto slope = [](int ix, int iy, float dx, float dy) {
    uint32_t h = uint32_t(ix) * 374761393u + uint32_t(iy) * 668265263u;
    h = (h ^ (h >> 13)) * 1274126177u;
    float angle = float((h ^ (h >> 16)) & 0xffff) / 65536 * 2 * Pi;
    return std::cos(angle) * dx + std::sin(angle) * dy;
  };
  float fx = std::floor(x), fy = std::floor(y), dx = x - fx, dy = y - fy;
  int ix = int(fx), iy = int(fy);
  // Its first and second derivatives are 0 at both ends, so neighbouring cells join without a
  // crease.
  auto fade = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
  float low = std::lerp(slope(ix, iy, dx, dy), slope(ix + 1, iy, dx - 1, dy), fade(dx));
  float high = std::lerp(slope(ix, iy + 1, dx, dy - 1), slope(ix + 1, iy + 1, dx - 1, dy - 1), fade(dx));
  // Unit slopes in two dimensions reach at most about 0.7071 either way; the factor turns that
  // into 0.5, and the clamp takes up rounding.
  return Clamp01(0.5f + std::lerp(low, high, fade(dy)) * 0.7071f);
}

}  // namespace engine
