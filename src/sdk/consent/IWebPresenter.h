#pragma once

#include <string>

// Shows web pages inside the game.
class IWebPresenter {
 public:
  virtual ~IWebPresenter() = default;
  virtual void Show(const std::string& url) = 0;
};
