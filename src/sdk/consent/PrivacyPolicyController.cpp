/*
 * Fills the privacy window, fits it to the screen and passes the player's acceptance to the
 * privacy policy service. OnCreate prepares both views alike, so UpdateLayout need only choose one
 * and size it whenever the screen changes. The window doesn't close itself: the service waits for
 * the acceptance and then destroys it.
 */
#include "sdk/consent/PrivacyPolicyController.h"

#include "engine/device/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "sdk/consent/PrivacyPolicyService.h"
#include "sdk/consent/TessaroPrivacyPolicy.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/ScreenOrientationService.h"
#include "sdk/platform/ScreenUtility.h"

namespace {

IPrivacyPolicyService* Service() { return Tessaro::ServiceLocator().Resolve<IPrivacyPolicyService>(); }

// Laid over one another in this order: the defaults, the settings, then the texts bound through
// SetPrivacyPolicyTexts, which have the last word.
PrivacyPolicyTexts WindowTexts() {
  PrivacyPolicyTexts texts = PrivacyPolicyTexts::Default();
  texts.Override(PrivacyPolicySettings::Instance().Texts);
  if (auto* bound = Tessaro::ServiceLocator().Resolve<PrivacyPolicyTexts>()) texts.Override(*bound);
  return texts;
}

}  // namespace

// --- PrivacyWindowView -----------------------------------------------------------------------------------------------
void PrivacyWindowView::Describe(Type<PrivacyWindowView>& type) {
  using Self = PrivacyWindowView;
  type.Field("AcceptButton", &Self::AcceptButton);
  type.Field("PrivacyLinkButton", &Self::PrivacyLinkButton);
  type.Field("TermsLinkButton", &Self::TermsLinkButton);
  type.Field("Popup", &Self::Popup);
  type.Field("Header", &Self::Header);
  type.Field("Description", &Self::Description);
  type.Field("PrivacyLinkText", &Self::PrivacyLinkText);
  type.Field("TermsLinkText", &Self::TermsLinkText);
  type.Field("AcceptButtonText", &Self::AcceptButtonText);
  type.Field("Icon", &Self::Icon);
  type.Field("RelativeWidth", &Self::RelativeWidth);
  type.Field("RelativeHeight", &Self::RelativeHeight);
  type.Field("MaxWidth", &Self::MaxWidth);
}

void PrivacyWindowView::SetTexts(const PrivacyPolicyTexts& texts, const std::string& description) {
  Header->SetText(texts.Header);
  Description->SetText(description);
  PrivacyLinkText->SetText(texts.PrivacyPolicyLinkText);
  TermsLinkText->SetText(texts.TermsOfUseLinkText);
  AcceptButtonText->SetText(texts.AcceptButton);
}

void PrivacyWindowView::Resize(Vec2 safeArea) {
  // The width comes first, because the text wraps by it and its height follows.
  Popup->SetWidth(std::min(safeArea.x * RelativeWidth, MaxWidth));
  // Without this the heights read below would still belong to the old width.
  engine::Ui::ForceRebuildImmediate(Popup.Get());
  const engine::RectTransform& area = *Description->Area();
  // All that the popup holds besides the description, plus the text's height rounded up and one
  // unit to spare. A popup of 600 with an area of 200 and a text of 340.2 needs 600 - 200 + 341 +
  // 1 = 742. As the area stretches with the popup, the difference stays the same, and repeated
  // calls don't add up.
  const float needed = Popup->Height() - area.Height() + std::ceil(Description->PreferredHeight(area.Width())) + 1;
  // In a safe area 800 high, a part of 0.9 allows 720, so those 742 are cut to 720.
  Popup->SetHeight(std::min(safeArea.y * RelativeHeight, needed));
}

// --- PrivacyPolicyController -----------------------------------------------------------------------------------------
void PrivacyPolicyController::Describe(Type<PrivacyPolicyController>& type) {
  using Self = PrivacyPolicyController;
  type.Field("_safeArea", &Self::_safeArea);
  type.Field("_portraitView", &Self::_portraitView);
  type.Field("_landscapeView", &Self::_landscapeView);
  type.Field("_landscapeStartWidth", &Self::_landscapeStartWidth);
  type.Field("_defaultIcon", &Self::_defaultIcon);
}

void PrivacyPolicyController::OnCreate() {
  if (auto* orientation = Tessaro::ServiceLocator().Resolve<IScreenOrientationService>())
    orientation->OnScreenSizeChanged.Add(this,
                                         &PrivacyPolicyController::OnScreenSizeChanged);  // also when it is turned

  const PrivacyPolicyTexts texts = WindowTexts();
  const std::string* description = &texts.DefaultDescription;
  // One who accepted the window earlier, and sees it again only because the platform's consent now
  // applies, gets another text than a newcomer.
  if (IPrivacyPolicyService* service = Service(); service && service->IsTcfGdprNeeded())
    description = service->IsGdprAccepted() ? &texts.DefaultToTcfDescription : &texts.TcfDescription;
  const Tessaro::Settings* settings = Tessaro::GetSettings();
  // Both are filled though one shows at a time, as a turn of the screen swaps them without another
  // OnCreate.
  for (const Ref<PrivacyWindowView>& view : {_portraitView, _landscapeView}) {
    view->SetTexts(texts, *description);
    view->Icon->Sprite = settings && settings->AppIconTexture ? settings->AppIconTexture : _defaultIcon;
    view->AcceptButton->Click.Add(this, &PrivacyPolicyController::OnAccept);
    view->PrivacyLinkButton->Click.Add(this, &TessaroPrivacyPolicy::ShowPrivacyPolicy);
    view->TermsLinkButton->Click.Add(this, &TessaroPrivacyPolicy::ShowTermsOfUse);
  }
  UpdateLayout();
}

void PrivacyPolicyController::UpdateLayout() {
  const ScreenUtility screen;
  const Insets insets = screen.GetScreenInsets();
  const Vec2 size{float(engine::Screen::Width()), float(engine::Screen::Height())};
  // Anchors are parts of the screen, counted from below: with a height of 2000, 100 kept free
  // below and 200 above, they run from 0.05 to 0.9.
  _safeArea->SetAnchors({float(insets.Left) / size.x, float(insets.Bottom) / size.y},
                        {1 - float(insets.Right) / size.x, 1 - float(insets.Top) / size.y});

  // In pixels. The choice of the view divides it by the screen's scale, Resize by the canvas's
  // factor; the two units must not be mixed.
  const Vec2 safe{size.x - float(insets.Left + insets.Right), size.y - float(insets.Top + insets.Bottom)};
  // Only the width counts, not which side is longer. At a scale of 3, 1080 pixels make 360, below
  // 481, and the portrait view shows; 2400 make 800 and bring the landscape view.
  const bool wide = safe.x / screen.GetScreenScale() >= _landscapeStartWidth;
  _portraitView->Self()->SetActive(!wide);
  _landscapeView->Self()->SetActive(wide);
  (wide ? _landscapeView : _portraitView)->Resize(safe / Get<engine::Canvas>()->ScaleFactor());
}

void PrivacyPolicyController::OnAccept() {
  IPrivacyPolicyService* service = Service();
  if (!service) return;
  // Comes first, because AcceptPrivacyPolicy writes the preferences out, this answer included, and
  // lets the waiting ShowGdpr go on.
  if (service->IsTcfGdprNeeded()) service->AcceptTcfPrivacyPolicy();
  service->AcceptPrivacyPolicy();
}
