#pragma once

#include "Common.h"

class PrivacyPolicyTexts;
namespace engine {
class Button;
class Image;
class RectTransform;
class Text;
}  // namespace engine

// One layout of the privacy window.
class PrivacyWindowView : public Component {
 public:
  Ref<engine::Button> AcceptButton, PrivacyLinkButton, TermsLinkButton;
  Ref<engine::RectTransform> Popup;
  Ref<engine::Text> Header, Description, PrivacyLinkText, TermsLinkText, AcceptButtonText;
  Ref<engine::Image> Icon;
  // The popup's size, as parts of the safe area. It is no higher than its description needs, which stretches with it.
  float RelativeWidth = 0.9f, RelativeHeight = 0.9f;
  float MaxWidth = 1000;  // canvas units

  void SetTexts(const PrivacyPolicyTexts& texts, const std::string& description);
  void Resize(Vec2 safeArea);  // canvas units

  static void Describe(Type<PrivacyWindowView>& type);
};

// The privacy window: a few words, links to the two legal pages, and one button. Stands on its canvas.
class PrivacyPolicyController : public Component {
 public:
  static void Describe(Type<PrivacyPolicyController>& type);

 protected:
  void OnCreate() override;
  void OnStart() override { UpdateLayout(); }

 private:
  void UpdateLayout();
  void OnScreenSizeChanged(Vec2) { UpdateLayout(); }
  void OnAccept();

  Ref<engine::RectTransform> _safeArea;
  Ref<PrivacyWindowView> _portraitView, _landscapeView;
  float _landscapeStartWidth = 481;  // of the safe area, in 160ths of an inch: from there on the second view serves
  Ref<Texture> _defaultIcon;         // where the SDK's settings name none
};
