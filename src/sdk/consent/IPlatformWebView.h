#pragma once

#include <functional>

#include "Common.h"

// The platform's view of one web page. It leaves the screen when it is closed or ends.
class IPlatformWebView {
 public:
  static std::shared_ptr<IPlatformWebView> Create();  // defined by whatever stands for it on this platform
  virtual ~IPlatformWebView() = default;

  std::function<bool()> OnShouldClose;            // the player wants to; true allows it
  Event<int, const std::string&> OnLoadingError;  // status and message

  struct Toolbar {
    bool NavigationButtons = false;
    std::string DoneButtonText;
    Color Background, TitleColor;
  };
  virtual void ShowToolbar(const Toolbar& toolbar) = 0;
  virtual void SetZoomEnabled(bool enabled) = 0;
  virtual void SetFrame(Rect pixels) = 0;  // from the screen's upper left corner
  virtual void Load(const std::string& url) = 0;
  virtual void Show(bool fade, float duration) = 0;
};
