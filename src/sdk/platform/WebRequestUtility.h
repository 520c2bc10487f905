#pragma once

#include <functional>

#include "Common.h"

// Finds out whether a web address answers. One of the two is called, in a later frame; without a connection to the
// network, onFail at once. Either may be null.
class WebRequestUtility {
 public:
  static void SendWebRequest(const std::string& url, std::function<void()> onSuccess, std::function<void()> onFail);
  static Routine ProcessWebRequest(std::string url, std::function<void()> onSuccess, std::function<void()> onFail);
};
