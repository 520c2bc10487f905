#pragma once

#include <cmath>
#include <cstdint>

// Vectors, rotations and the numeric rules that results depend on.
// World axes: x right, y up, z forward, metres. Positive yaw turns right, positive pitch looks down.
// Angles are degrees wherever a name doesn't say otherwise.
namespace engine {

constexpr float Pi = 3.14159265358979f;
constexpr float DegToRad = Pi / 180;
constexpr float RadToDeg = 180 / Pi;

struct Vec2 {
  float x = 0, y = 0;

  float Length() const { return std::sqrt(x * x + y * y); }
  float SqrLength() const { return x * x + y * y; }
  Vec2 Normalized() const;  // zero when the length is at most 0.00001
  Vec2& operator+=(Vec2 b) {
    x += b.x;
    y += b.y;
    return *this;
  }
  Vec2& operator-=(Vec2 b) {
    x -= b.x;
    y -= b.y;
    return *this;
  }
  bool operator==(const Vec2&) const = default;
};

constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
constexpr Vec2 operator-(Vec2 a) { return {-a.x, -a.y}; }
constexpr Vec2 operator*(Vec2 a, float s) { return {a.x * s, a.y * s}; }
constexpr Vec2 operator*(float s, Vec2 a) { return a * s; }
constexpr Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
constexpr Vec2 operator/(Vec2 a, float s) { return {a.x / s, a.y / s}; }
constexpr float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }

struct Vec3 {
  float x = 0, y = 0, z = 0;

  static const Vec3 Zero, One, Right, Up, Forward;

  float Length() const { return std::sqrt(x * x + y * y + z * z); }
  float SqrLength() const { return x * x + y * y + z * z; }
  Vec3 Normalized() const;  // zero when the length is at most 0.00001
  Vec3 Flat() const { return {x, 0, z}; }
  Vec3& operator+=(Vec3 b) {
    x += b.x;
    y += b.y;
    z += b.z;
    return *this;
  }
  Vec3& operator-=(Vec3 b) {
    x -= b.x;
    y -= b.y;
    z -= b.z;
    return *this;
  }
  Vec3& operator*=(float s) {
    x *= s;
    y *= s;
    z *= s;
    return *this;
  }
  bool operator==(const Vec3&) const = default;
};

inline constexpr Vec3 Vec3::Zero{0, 0, 0}, Vec3::One{1, 1, 1}, Vec3::Right{1, 0, 0}, Vec3::Up{0, 1, 0},
    Vec3::Forward{0, 0, 1};

constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr Vec3 operator-(Vec3 a) { return {-a.x, -a.y, -a.z}; }
constexpr Vec3 operator*(Vec3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
constexpr Vec3 operator*(float s, Vec3 a) { return a * s; }
constexpr Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
constexpr Vec3 operator/(Vec3 a, float s) { return {a.x / s, a.y / s, a.z / s}; }
constexpr float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
inline float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }
inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }

struct Vec4 {
  float x = 0, y = 0, z = 0, w = 0;
  bool operator==(const Vec4&) const = default;
};

struct Int2 {
  int x = 0, y = 0;
  bool operator==(const Int2&) const = default;
};

// A colour with components from 0 to 1; what the channels mean (linear or sRGB) is said where it is used.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  static const Color White, Black, Clear;

  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  Color ToLinear() const;  // from sRGB; alpha stays
  bool operator==(const Color&) const = default;
};

inline constexpr Color Color::White{1, 1, 1, 1}, Color::Black{0, 0, 0, 1}, Color::Clear{0, 0, 0, 0};

// A rotation. Products apply the right one first.
struct Quat {
  float x = 0, y = 0, z = 0, w = 1;

  static const Quat Identity;

  // Roll about z, then pitch about x, then yaw about y.
  static Quat Euler(float pitch, float yaw, float roll);
  static Quat Euler(Vec3 degrees) { return Euler(degrees.x, degrees.y, degrees.z); }
  static Quat AngleAxis(float degrees, Vec3 axis);
  static Quat FromTo(Vec3 from, Vec3 to);  // the shortest turn
  // Looks along forward with its top towards up. Stays valid when the two are parallel; identity for a zero forward.
  static Quat Look(Vec3 forward, Vec3 up = Vec3::Up);

  Vec3 EulerAngles() const;  // each from 0 to 360
  Quat Inverse() const { return {-x, -y, -z, w}; }
  Quat Normalized() const;
  Vec3 Right() const { return *this * Vec3::Right; }
  Vec3 Up() const { return *this * Vec3::Up; }
  Vec3 Forward() const { return *this * Vec3::Forward; }
  friend constexpr Quat operator*(Quat a, Quat b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
            a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
  }
  friend constexpr Vec3 operator*(Quat q, Vec3 v) {
    Vec3 u{q.x, q.y, q.z};
    Vec3 t = Cross(u, v) * 2;
    return v + t * q.w + Cross(u, t);
  }
  bool operator==(const Quat&) const = default;
};

inline constexpr Quat Quat::Identity{0, 0, 0, 1};

constexpr float Dot(Quat a, Quat b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
float Angle(Quat a, Quat b);  // degrees between two rotations

// Position, rotation and scale. Products place the right one below the left one; shear is left out.
struct Pose {
  Vec3 Position;
  Quat Rotation;
  Vec3 Scale = Vec3::One;

  Vec3 Point(Vec3 local) const { return Position + Rotation * (Scale * local); }
  Vec3 PointInverse(Vec3 world) const;  // a scale of zero gives zero on that axis
  friend Pose operator*(const Pose& a, const Pose& b) {
    return {a.Point(b.Position), a.Rotation * b.Rotation, a.Scale * b.Scale};
  }
  Pose Inverse() const;  // exact for uniform scales
  bool operator==(const Pose&) const = default;
};

// Column-major, as the graphics library takes it: m[column * 4 + row].
struct Mat4 {
  float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

  static Mat4 Of(const Pose& pose);
  Mat4 Inverse() const;
  Vec3 Point(Vec3 p) const;      // with the division by w
  Vec3 Direction(Vec3 d) const;  // without translation
  Vec4 operator*(Vec4 v) const;
  Mat4 operator*(const Mat4& b) const;
  bool operator==(const Mat4&) const = default;
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;  // from the lower left corner

  float Right() const { return x + width; }
  float Top() const { return y + height; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  Vec2 Size() const { return {width, height}; }
  bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
  bool operator==(const Rect&) const = default;
};

struct Bounds {
  Vec3 Center, Extents;  // extents are half the size

  static Bounds Of(Vec3 min, Vec3 max) { return {(min + max) / 2, (max - min) / 2}; }
  Vec3 Min() const { return Center - Extents; }
  Vec3 Max() const { return Center + Extents; }
  Bounds Around(const Bounds& other) const;  // the least bounds that hold both
  Bounds Placed(const Pose& pose) const;     // around the turned box
  Vec3 Nearest(Vec3 point) const;
  bool operator==(const Bounds&) const = default;
};

// --- numbers ---------------------------------------------------------------------------------------------------------
template <class T>
constexpr T Clamp(T value, T low, T high) {
  return value < low ? low : value > high ? high : value;
}
constexpr float Clamp01(float value) { return Clamp(value, 0.f, 1.f); }
constexpr float Square(float value) { return value * value; }
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
constexpr float InverseLerp(float a, float b, float value) { return a == b ? 0 : Clamp01((value - a) / (b - a)); }
constexpr float SmoothStep(float t) {
  t = Clamp01(t);
  return t * t * (3 - 2 * t);
}  // 3t² - 2t³
float Repeat(float value, float length);    // wraps into [0, length)
float PingPong(float value, float length);  // runs from 0 to length and back
float DeltaAngle(float from, float to);     // the short way, in (-180, 180]
bool Approximately(float a, float b);       // closer than max(1e-6 of the larger one, 8 smallest floats)
int RoundToInt(float value);                // halves go to the even neighbour; out of range saturates, NaN is 0
// value moved by step seconds of a run that takes duration, up to 1; a duration of 0 or less is over at once.
constexpr float Advance(float value, float step, float duration) {
  return duration <= 0 ? 1 : Clamp01(value + step / duration);
}

// Goes at most step towards the target and lands on it exactly.
float MoveTowards(float value, float target, float step);
Vec2 MoveTowards(Vec2 value, Vec2 target, float step);
Vec3 MoveTowards(Vec3 value, Vec3 target, float step);
Quat RotateTowards(Quat value, Quat target, float degrees);

// Critically damped smoothing; velocity belongs to the caller. A step of 0 leaves the value as it is.
float SmoothDamp(float value, float target, float& velocity, float smoothTime, float step, float maxSpeed = INFINITY);
float SmoothDampAngle(float value, float target, float& velocity, float smoothTime, float step,
                      float maxSpeed = INFINITY);
Vec2 SmoothDamp(Vec2 value, Vec2 target, Vec2& velocity, float smoothTime, float step, float maxSpeed = INFINITY);
Vec3 SmoothDamp(Vec3 value, Vec3 target, Vec3& velocity, float smoothTime, float step, float maxSpeed = INFINITY);

// --- vectors and rotations ---
inline Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * Clamp01(t); }
inline Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * Clamp01(t); }
Color Lerp(const Color& a, const Color& b, float t);
Quat Slerp(Quat a, Quat b, float t);  // the short way; t from 0 to 1
Quat SlerpUnclamped(Quat a, Quat b, float t);
Quat Nlerp(Quat a, Quat b, float t);  // the short way, straight and normalised; t from 0 to 1
float Angle(Vec3 a, Vec3 b);          // degrees; 0 when either is too short
float SignedAngle(Vec3 from, Vec3 to, Vec3 axis);
Vec3 ProjectOnPlane(Vec3 v, Vec3 normal);
Vec3 Project(Vec3 v, Vec3 onto);
float PerlinNoise(float x, float y);  // smooth noise from 0 to 1

}  // namespace engine
