#pragma once

#include "Common.h"

struct PvpPlayerProfile;
namespace engine {
class RawImage;
class Text;
}  // namespace engine

// One player of a match, with face and name.
class PvpPlayerSearchView : public Component {
 public:
  Ref<engine::RawImage> Avatar;
  Ref<engine::Text> Nickname;

  void Show(const PvpPlayerProfile& profile);
  void Hide() { Self()->SetActive(false); }

  static void Describe(Type<PvpPlayerSearchView>& type);
};
