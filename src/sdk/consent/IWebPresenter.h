#pragma once

#include "Common.h"

// Shows web pages inside the game.
class IWebPresenter {
 public:
  virtual ~IWebPresenter() = default;
  virtual void Show(const std::string& url) = 0;
};

// Tells when such a page covers the screen.
class IWebView {
 public:
  virtual ~IWebView() = default;
  Event<> OnShowed, OnClosed;
};
