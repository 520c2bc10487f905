/*
 * Shows damage as numbers that fly off. Spawn takes one from the pool of its template, lists it as
 * active and starts it; OnLateFrame moves the listed ones and gives each back when its time is
 * over. Prewarm and Spawn go through one shared instance, which an enabled DamageNumberSystem must
 * have set before, or they throw.
 */
#include "characters/feedback/DamageNumber.h"

#include <stdexcept>

#include "engine/render/cameras/Camera.h"
#include "engine/ui/Text.h"

// --- DamageNumberAnimation ---
Vec3 DamageNumberAnimation::CreateInitialVelocity() const {
  float lowest = std::cos(_coneAngle * engine::DegToRad);
  // On a sphere, equal heights have equal area, so an even height is an even direction. At 60
  // degrees lowest is 0.5, and a Value of 0.5 gives y = 0.75.
  float y = lowest + (1 - lowest) * Random::Value();  // even over the cone's cap
  float around = 2 * engine::Pi * Random::Value();
  // Rounding may bring y above 1; the max keeps the root from NaN.
  float side = std::sqrt(std::max(0.f, 1 - y * y));
  return Vec3{std::cos(around) * side, y, std::sin(around) * side} *
         Random::Range(_initialSpeedRange.x, _initialSpeedRange.y);
}

Vec3 DamageNumberAnimation::PositionAt(float seconds, Vec3 start, Vec3 velocity) const {
  // Computed from the start, not added up, so the path is the same at any frame rate. With 3 m/s
  // upward and gravity 10 it is 0.25 m up after half a second.
  return start + velocity * seconds - Vec3::Up * (_gravity * seconds * seconds / 2);
}

void DamageNumberAnimation::Describe(Type<DamageNumberAnimation>& type) {
  type.Field("_duration", &DamageNumberAnimation::_duration);
  type.Field("_initialSpeedRange", &DamageNumberAnimation::_initialSpeedRange);
  type.Field("_coneAngle", &DamageNumberAnimation::_coneAngle);
  type.Field("_gravity", &DamageNumberAnimation::_gravity);
  type.Field("_scale", &DamageNumberAnimation::_scale);
  type.Field("_alpha", &DamageNumberAnimation::_alpha);
}

// --- DamageNumber ---
static constexpr float Nearest = 3.5f;  // metres: right before the camera it would cover the picture

void DamageNumber::OnCreate() {
  _text = Self()->GetInChildren<engine::Text>(true);
  // The animation overwrites the scale and Play the colour, so the template's own are kept for the
  // next use.
  _baseScale = Self()->LocalScale();
  if (_text) _defaultColor = _text->Color;
}

void DamageNumber::Play(int value, Vec3 position, std::optional<Color> color) {
  if (!_viewTransform) {
    engine::Camera* camera = engine::Camera::Main();
    if (!camera) throw std::logic_error("An active camera tagged MainCamera is required to play DamageNumber");
    _viewTransform = camera->Self();
  }
  _startPosition = position;
  _initialVelocity = _animation.CreateInitialVelocity();
  _text->Color = color.value_or(_defaultColor);
  _colorAlpha = _text->Color.a;
  // ApplyAnimation reads this for the position, so it must be reset first.
  _elapsedTime = 0;
  ApplyAnimation(0);
  _text->SetNumber(value);
}

bool DamageNumber::Tick(float deltaTime) {
  _elapsedTime += deltaTime;
  ApplyAnimation(engine::Advance(0, _elapsedTime, _animation.Duration()));
  return _elapsedTime >= _animation.Duration();
}

void DamageNumber::ApplyAnimation(float normalizedTime) {
  const Vec3 position = _animation.PositionAt(_elapsedTime, _startPosition, _initialVelocity);
  const float distance = _viewTransform ? Distance(_viewTransform->Position(), position) : Nearest;
  Self()->SetPose(position, _viewTransform ? _viewTransform->Rotation() : Self()->Rotation());
  // Below 3.5 m the number shrinks with the distance and so keeps its size on screen: half scale
  // at 1.75 m.
  Self()->SetLocalScale(_baseScale * (_animation.ScaleAt(normalizedTime) * std::min(distance / Nearest, 1.f)));
  _text->SetAlpha(_colorAlpha * _animation.AlphaAt(normalizedTime));
}

void DamageNumber::Prepare() {
  // No int is longer in decimal: a minus sign and ten digits.
  _text->SetNumber(INT32_MIN);
  _text->PreferredWidth();  // sets the letters
}

void DamageNumber::Describe(Type<DamageNumber>& type) { type.Field("_animation", &DamageNumber::_animation); }

// --- DamageNumberPool ---
DamageNumberPool::DamageNumberPool(DamageNumber* prefab, Object* root, int capacity)
    : _prefab(prefab),
      _root(root),
      _numbers({.Create = [this] { return CreateInstance(); },
                .Take =
                    [](DamageNumber& number) {
                      number.Self()->SetParent(nullptr, false);
                      number.Self()->SetActive(true);
                    },
                .Return =
                    [this](DamageNumber& number) {
                      number.Self()->SetActive(false);
                      number.Self()->SetParent(_root.Get(), false);
                    }},
               size_t(capacity)) {}

DamageNumber* DamageNumberPool::CreateInstance() {
  DamageNumber* number = Object::Instantiate(_prefab.Get(), _root.Get());
  ++_count;
  number->Self()->SetActive(true);  // its template may stand in the scene, switched off
  number->Prepare();
  return number;
}

// _count holds all that were ever made, also those in use: with 4 made, Prewarm(10) adds 6.
void DamageNumberPool::Prewarm(int count) {
  while (_count < count) Release(CreateInstance());
}

// --- DamageNumberSystem ---
Ref<DamageNumberSystem> DamageNumberSystem::_instance;

void DamageNumberSystem::OnEnable() {
  // The first enabled system keeps the place; a second switches itself off.
  if (_instance && _instance != this && _instance->Enabled()) {
    SetEnabled(false);
    return;
  }
  _instance = this;
  _activeNumbers.reserve(32);
}

void DamageNumberSystem::OnDisable() {
  for (; !_activeNumbers.empty(); _activeNumbers.pop_back())
    if (ActiveNumber& last = _activeNumbers.back(); last.Instance) last.Pool->Release(last.Instance.Get());
  // A system that was refused must not clear the one in place.
  if (_instance == this) _instance = nullptr;
}

DamageNumberPool& DamageNumberSystem::PoolOf(DamageNumber* prefab, int capacity) {
  // Held by pointer, so the addresses kept in _activeNumbers stay good when _pools grows. The
  // capacity counts only at the first call for a template.
  std::unique_ptr<DamageNumberPool>& pool = _pools[prefab->Id()];
  if (!pool) pool = std::make_unique<DamageNumberPool>(prefab, Self(), capacity);
  return *pool;
}

void DamageNumberSystem::Prewarm(DamageNumber* prefab, int count) {
  if (!_instance) throw std::logic_error("An active DamageNumberSystem is required to prewarm a damage number");
  if (!prefab) throw std::invalid_argument("Damage numbers need a template");
  if (count < 0) throw std::invalid_argument("The number of damage numbers can't be negative");
  _instance->PoolOf(prefab, count).Prewarm(count);
}

void DamageNumberSystem::Spawn(DamageNumber* prefab, Vec3 position, int value, std::optional<Color> color) {
  if (!_instance) throw std::logic_error("An active DamageNumberSystem is required to spawn a damage number");
  if (!prefab) throw std::invalid_argument("Damage numbers need a template");
  DamageNumberPool& pool = _instance->PoolOf(prefab, 0);
  DamageNumber* number = pool.Get();
  // Listed before Play, so it still finds its way back to the pool if Play throws.
  _instance->_activeNumbers.push_back({number, &pool});
  number->Play(value, position, color);
}

void DamageNumberSystem::OnLateFrame() {
  // Backwards, because a finished one is replaced by the last: if 1 of 0 to 2 ends, 2 moves there
  // and has been ticked already.
  for (size_t i = _activeNumbers.size(); i-- > 0;) {
    ActiveNumber& each = _activeNumbers[i];
    if (each.Instance && !each.Instance->Tick(Clock::GameStep())) continue;
    if (each.Instance) each.Pool->Release(each.Instance.Get());
    _activeNumbers[i] = _activeNumbers.back();
    _activeNumbers.pop_back();
  }
}

void DamageNumberSystem::Describe(Type<DamageNumberSystem>& type) {
  type.LateOrder(engine::Order::CameraSwitcher + 1);  // the numbers face where the camera looks in the end
}
