#pragma once

#include "core/damage/DamageData.h"

namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine

// A banner that fades in with a sound, stays, and fades out.
class KillfeedItemView : public Component {
 public:
  Ref<AudioClip> ShowAudio;
  float ShowTime = 0.25f, StayTime = 1;  // seconds: of each fade, and between them
  Ref<engine::Text> CounterView;

  void Show();                   // from the beginning
  void ShowCancel();             // hides it at once
  void SetCounter(int counter);  // "X2"; nothing below 2

  static void Describe(Type<KillfeedItemView>& type);

 protected:
  void OnDisable() override { ShowCancel(); }

 private:
  Routine ShowIE();
  Routine FadeIE(float to);

  Ref<engine::CanvasGroup> _canvasGroup;  // authored
  RoutineHandle _show;
};

// Shows its banner for one kind of kill, and counts those that come together.
class KillfeedItem : public Component {
 public:
  // The player's headshots; anybody's grenades, and attack drones.
  enum class KillTypes { Headshot = 0, Grenade = 1 };

  KillTypes KillType = KillTypes::Grenade;
  Ref<KillfeedItemView> ItemView;

  static void Describe(Type<KillfeedItem>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  bool Counts(const DamageData& damage) const;
  void OnActorDead(DamageData damage);

  float _multiKillPeriod = 0.2f;  // authored: seconds
  double _lastEventTime = -INFINITY;
  int _killCounter = 1;
};
constexpr auto EnumNames(KillfeedItem::KillTypes) { return std::to_array<EnumName>({{"Headshot", 0}, {"Grenade", 1}}); }
