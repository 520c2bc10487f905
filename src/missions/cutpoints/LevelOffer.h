#pragma once

#include <optional>

#include "missions/adverts/SpecialOfferDialog.h"

// The dialog by which a scripted moment offers the player something, and his answer. It is a member of that moment.
class LevelOffer {
 public:
  using ResponseTypes = SpecialOfferDialog::ResponseTypes;
  struct Terms {
    enum Builds { AtOnce, InBackground };

    const AssetReference* Dialog;
    Builds Build;
    Ref<Object> PointsAt;
    std::string_view Placement;  // of the video
    bool IsFree = false;
  };

  Event<ResponseTypes> Answered;  // once for each offer, unless the asking is broken off

  static bool IsLevelOver();

  // Until he has answered; a dialog that can't be built, or closes without an answer, is declined. The level's end
  // takes it away.
  Routine AskIE(Ref<Component> owner, Terms terms);
  bool IsAccepted() const { return _response == ResponseTypes::Success; }

 private:
  void Show(Component* owner, Vask::UISystem::DialogPopup* dialog, const Terms& terms);
  void Answer(ResponseTypes response);
  void Withdraw();

  Ref<Vask::UISystem::DialogPopup> _dialog;
  std::optional<ResponseTypes> _response;
};
