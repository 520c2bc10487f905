#pragma once

#include "sdk/consent/IWebPresenter.h"

class IPlatformWebView;

// Shows one page at a time over the game, clear of the system's bars. Stands on the SDK's host object.
class InAppWebPresenter : public Component, public IWebPresenter, public IWebView {
 public:
  void Show(const std::string& url) override;  // nothing while one is open

  static void Describe(Type<InAppWebPresenter>& type);

 protected:
  void OnStart() override;

 private:
  bool OnShouldClose();
  void OnLoadingError(int status, const std::string& message);
  void UpdateFrame(Vec2 screenSize);

  std::string _url;
  std::shared_ptr<IPlatformWebView> _webView;  // while one is open
};

class WebPresenterConfiguration {
 public:
  static void Configure();
};
