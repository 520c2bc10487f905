#pragma once

// What every folder of the game uses of the engine, by short names.
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Assets.h"
#include "engine/data/SceneEvent.h"
#include "engine/scene/Component.h"
#include "engine/scene/Order.h"
#include "engine/scene/Scene.h"

namespace engine {
class AudioClip;
class AudioSource;
class Material;
class Texture;
}  // namespace engine

using engine::AssetReference;
using engine::AudioClip;
using engine::AudioSource;
using engine::Bounds;
using engine::Clock;
using engine::Color;
using engine::Component;
using engine::Curve;
using engine::DataAsset;
using engine::EndOfFrame;
using engine::EnumName;
using engine::Event;
using engine::format;
using engine::Int2;
using engine::LayerMask;
using engine::Log;
using engine::Material;
using engine::NextFixedStep;
using engine::NextFrame;
using engine::Object;
using engine::Quat;
using engine::Random;
using engine::RealSeconds;
using engine::Rect;
using engine::Ref;
using engine::Routine;
using engine::RoutineHandle;
using engine::SceneEvent;
using engine::Scenes;
using engine::Seconds;
using engine::Texture;
using engine::Type;
using engine::Types;
using engine::Until;
using engine::Vec2;
using engine::Vec3;
using engine::Vec4;

// Sums that stop at the largest and smallest int in place of turning over.
constexpr int AddCapped(int a, int64_t b) {
  int64_t sum = a + engine::Clamp(b, int64_t(INT32_MIN) * 2, int64_t(INT32_MAX) * 2);
  return int(engine::Clamp(sum, int64_t(INT32_MIN), int64_t(INT32_MAX)));
}
