#pragma once

#include "teammatch/manager/MatchDeaths.h"
#include "teammatch/manager/PVPmanager.h"

namespace engine {
class CanvasGroup;
class RectTransform;
class Text;
}  // namespace engine

// The kill feed: a line for each death, who killed whom. The newest stands at the bottom and pushes the others up;
// each fades in and, after a while, out.
class PVPKillLogUI : public Component {
 public:
  Ref<PVPmanager> Manager;  // none: that of the scene
  Ref<engine::RectTransform> EntriesRoot;
  Ref<engine::Text> EntryTemplate;
  int MaximumEntries = 5;     // one more, and the oldest fades at once
  float DisplayDuration = 6;  // real seconds, as all here
  float FontSize = 54, RowSpacing = 10;
  Color KillColor = Color::White, HeadshotColor{1, 0.75f, 0.25f, 1};
  float FadeInDuration = 0.2f, FadeOutDuration = 0.6f, MoveDuration = 0.25f;

  static void Describe(Type<PVPKillLogUI>& type);

 protected:
  void OnValidate() override;
  void OnEnable() override { BindManager(); }
  void OnFrame() override;
  void OnDisable() override { RemoveAll(); }

 private:
  struct Row {
    Ref<engine::Text> Text;
    Ref<engine::CanvasGroup> Group;
    double Born = 0;  // Clock::Real(), as the others
    float Height = 0;
    double FadeStart = INFINITY;  // when it had to make room
    float FadeStartAlpha = 1;
    Vec2 MoveFrom, MoveTo;
    double MoveStart = 0;
  };
  struct Layout {  // what the rows were laid out for
    float Width = 0, Height = 0, FontSize = 0, RowSpacing = 0;
    bool operator==(const Layout&) const = default;
  };

  void BindManager();
  void ReadNewEntries();
  void ShowKill(const MatchDeaths::KillLogEntry& entry);
  void LayOut(Row& row) const;
  void Retarget();
  void Limit();
  void Animate();
  void RemoveAll();
  Layout CurrentLayout() const;

  Ref<PVPmanager> _boundManager;
  std::shared_ptr<const MatchDeaths::KillLogEntry> _lastRead;
  std::vector<Row> _rows;  // the oldest first
  Layout _layout;
};
