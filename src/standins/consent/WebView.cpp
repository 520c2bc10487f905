/*
 * Shows known pages from WebPages in a window of the game and fetches nothing. Load asks the
 * script whether loading fails, then looks the address up and shows its page, or the Missing page
 * together with an error. Closing goes through RequestClose, where the owner may refuse. The
 * window can be absent if it couldn't be opened, so each use of it is guarded.
 */
#include "standins/consent/WebView.h"

#include "engine/device/Screen.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "sdk/consent/IPlatformWebView.h"
#include "standins/Standins.h"

namespace {

// Has to be owned by a shared_ptr, as Create sees to, because Load and RequestClose take pointers
// to it from itself.
class WebView : public IPlatformWebView, public std::enable_shared_from_this<WebView> {
 public:
  WebView() : _window(StandinWindow::Open<WebPageWindow>("standins/web-page", "WebPage")) {
    if (_window) _window->Back.Add(this, &WebView::RequestClose);
  }
  ~WebView() override {
    if (_window) _window->Dismiss();
  }

  void ShowToolbar(const Toolbar& toolbar) override {
    if (_window) _window->DoneLabel->SetText(toolbar.DoneButtonText);
  }
  void SetZoomEnabled(bool) override {}  // its letters are large enough

  void SetFrame(Rect pixels) override {
    const float width = float(engine::Screen::Width()), height = float(engine::Screen::Height());
    // Pixels count down from the top, anchors up from the bottom, so y is flipped and the
    // rectangle's lower edge gives the minimum. On a screen of 1000 by 2000, y 200 with height
    // 1600 becomes anchors from 0.1 to 0.9.
    if (_window)
      _window->Frame->SetAnchors({pixels.x / width, 1 - (pixels.y + pixels.height) / height},
                                 {(pixels.x + pixels.width) / width, 1 - pixels.y / height});
  }

  void Load(const std::string& url) override {
    // Holds the view weakly: if its owner has let go of it before the answer comes, the answer is
    // dropped.
    Standins::Ask("WebView.Load", url, [view = weak_from_this(), url](const engine::Value& answer) {
      if (auto alive = view.lock()) alive->OnLoaded(url, answer["fails"].Text());
    });
  }

  void Show(bool, float) override {}  // it shows from its first frame

 private:
  void OnLoaded(const std::string& url, const std::string& error) {
    // With no window to show anything in, all that is left is to put the question of closing to
    // the owner.
    if (!_window) return RequestClose();
    const WebPages& pages = WebPages::Instance();
    if (error.empty())
      for (const WebPages::Page& page : pages.Pages)
        if (page.Address == url) return _window->ShowPage(page);
    // Reached after a scripted failure, reported as 500, or when no address matches exactly,
    // reported as 404.
    _window->ShowPage(pages.Missing);
    OnLoadingError.Raise(error.empty() ? 404 : 500, error.empty() ? "There is no such page" : error);
  }

  void RequestClose() {
    const std::shared_ptr<WebView> alive = shared_from_this();  // its owner lets go of it meanwhile
    // Without a handler closing is allowed. The member is emptied before Dismiss, so neither a
    // second request nor the destructor dismisses the window again.
    if ((!OnShouldClose || OnShouldClose()) && _window) std::exchange(_window, nullptr)->Dismiss();
  }

  Ref<WebPageWindow> _window;
};

}  // namespace

std::shared_ptr<IPlatformWebView> IPlatformWebView::Create() { return std::make_shared<WebView>(); }

// --- WebPages ---
void WebPages::Section::Describe(Type<Section>& type) {
  type.Field("Heading", &Section::Heading);
  type.Field("Text", &Section::Text);
}

void WebPages::Page::Describe(Type<Page>& type) {
  type.Field("Address", &Page::Address);
  type.Field("Title", &Page::Title);
  type.Field("Sections", &Page::Sections);
}

void WebPages::Describe(Type<WebPages>& type) {
  DescribeBase(type);
  type.Field("Pages", &WebPages::Pages);
  type.Field("Missing", &WebPages::Missing);
}

// --- WebPageWindow ---
void WebPageWindow::Describe(Type<WebPageWindow>& type) {
  type.Base<StandinWindow>();
  type.Field("Frame", &WebPageWindow::Frame);
  type.Field("Title", &WebPageWindow::Title);
  type.Field("Body", &WebPageWindow::Body);
  type.Field("DoneLabel", &WebPageWindow::DoneLabel);
  type.Field("HeadingStyle", &WebPageWindow::HeadingStyle);
  type.Operation("RequestClose", &WebPageWindow::RequestClose);
}

void WebPageWindow::ShowPage(const WebPages::Page& page) {
  std::string text;
  // The closing tags are fixed here, so HeadingStyle has to open bold, size and colour in that
  // order. A blank line separates sections, with none before the first.
  for (const WebPages::Section& section : page.Sections)
    text += format("{}{}{}</color></size></b>\n{}", text.empty() ? "" : "\n\n", HeadingStyle, section.Heading,
                   section.Text);
  Title->SetText(page.Title);
  Body->SetText(text);
}
