#pragma once

#include "Common.h"

namespace engine {
class Button;
class Text;
}  // namespace engine
namespace Vask::UISystem {
class DialogPopup;
}

// Says what opens a locked slot.
class EquipmentSlotUnlockDialog : public Component {
 public:
  // Builds one from that template, and shows it in a later frame with the number of that location.
  static void Open(const AssetReference& dialog, int locationIndex);

  void SetData(std::string_view message);

  static void Describe(Type<EquipmentSlotUnlockDialog>& type);

 protected:
  void OnCreate() override;

 private:
  // Authored.
  Ref<Vask::UISystem::DialogPopup> _popup;
  Ref<engine::Text> _messageView;
  Ref<engine::Button> _closeButton;
};
