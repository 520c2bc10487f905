/*
 * Shows a web page in a platform view over the game and raises events when it opens and closes.
 * One component on the host object serves both interfaces, so listeners on IWebView hear of pages
 * opened through IWebPresenter. The methods share _webView: while it is set, Show refuses a second
 * page and UpdateFrame fits the view to the screen, and OnShouldClose empties it.
 */
#include "sdk/consent/InAppWebPresenter.h"

#include "engine/device/Screen.h"
#include "sdk/consent/IPlatformWebView.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/ServiceInstaller.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/ScreenOrientationService.h"
#include "sdk/platform/ScreenUtility.h"

namespace {

class WebPresenterInstaller : public AbstractServiceInstaller {
 public:
  InstallerPriority Priority() const override { return InstallerPriority::Instant; }

 protected:
  void Install() override {
    ServiceLocator().Bind<IWebPresenter>().FromMethod(&Presenter);
    ServiceLocator().Bind<IWebView>().FromMethod(&Presenter);
  }

 private:
  // Made when it is first asked for, which the SDK's start does: by then the services that it listens to are there.
  static InAppWebPresenter* Presenter() {
    Object* host = Tessaro::HostObject();
    // Looked up first, so both bindings yield the same component however often they are resolved.
    auto* presenter = host->Get<InAppWebPresenter>();
    return presenter ? presenter : host->Add<InAppWebPresenter>();
  }
};

}  // namespace

void WebPresenterConfiguration::Configure() {
  Tessaro::ServiceLocator().AddInstaller(std::make_unique<WebPresenterInstaller>());
}

void InAppWebPresenter::Describe(Type<InAppWebPresenter>& type) {
  type.Implements<IWebPresenter>();
  type.Implements<IWebView>();
}

void InAppWebPresenter::OnStart() {
  if (auto* orientation = Tessaro::ServiceLocator().Resolve<IScreenOrientationService>())
    orientation->OnScreenSizeChanged.Add(this, &InAppWebPresenter::UpdateFrame);
  else
    Tessaro::Logger().LogWarning(
        "ScreenOrientationService is null! Screen size change will be ignored! Probably called before Tessaro "
        "initialization");
}

void InAppWebPresenter::Show(const std::string& url) {
  if (_webView) return Tessaro::Logger().LogInfo("Can't open url '" + url + "', cause web view already displayed!");
  _url = url;
  _webView = IPlatformWebView::Create();
  _webView->OnShouldClose = [this] { return OnShouldClose(); };
  // Both handlers are in place before Load, so an error that comes at once is heard too.
  _webView->OnLoadingError.Add(this, &InAppWebPresenter::OnLoadingError);
  _webView->ShowToolbar({true, "CLOSE", {1, 1, 1, 1}, {0, 0, 0, 1}});
  _webView->SetZoomEnabled(true);
  // Needed for each new view, since UpdateFrame passes over size changes while none is open.
  UpdateFrame({float(engine::Screen::Width()), float(engine::Screen::Height())});
  _webView->Load(url);
  _webView->Show(false, 0.4f);
  OnShowed.Raise();
}

void InAppWebPresenter::UpdateFrame(Vec2 screenSize) {
  if (!_webView) return;
  auto* screen = Tessaro::ServiceLocator().Resolve<ScreenUtility>();
  const Insets bars = screen ? screen->GetSystemBarsInsets() : Insets::Zero;
  // On a screen of 1080 by 2400 with bars of 80 above and 120 below, the frame starts at (0, 80)
  // and measures 1080 by 2200.
  _webView->SetFrame({float(bars.Left), float(bars.Top), screenSize.x - float(bars.Left + bars.Right),
                      screenSize.y - float(bars.Top + bars.Bottom)});
}

void InAppWebPresenter::OnLoadingError(int status, const std::string& message) {
  Tessaro::Logger().LogInfo(format("URL '{}' load failed with status '{}', error: '{}'", _url, status, message));
}

bool InAppWebPresenter::OnShouldClose() {
  _webView = nullptr;
  _url.clear();
  OnClosed.Raise();
  return true;
}
