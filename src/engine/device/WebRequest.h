#pragma once

#include <string>

namespace engine {

// Asks a server on the web. It waits for the network, so use it on a Worker; the end of the program ends the wait.
class WebRequest {
 public:
  // Fetches an http or https address, follows where it leads, and drops what is there. Returns the answer's code, such
  // as 200 or 404, or 0 when none came whole within half a minute. With set clocks only this machine (127.x.x.x) is
  // asked.
  static int Get(const std::string& url);
};

}  // namespace engine
