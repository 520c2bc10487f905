#include "analytics/deeplinks/IPlatformLinks.h"
#include "standins/Standins.h"

using engine::Value;

namespace {

// "Links.Launch" answers with the "link" that has started the program, "Links.Activated" with one that comes later.
class PlatformLinks : public IPlatformLinks {
 public:
  PlatformLinks() {
    Standins::Ask("Links.Activated", {},
                  [this](const Value& answer) { DeepLinkActivated.Raise(answer["link"].Text()); });
  }
  std::string LaunchLink() const override { return Standins::Ask("Links.Launch")["link"].Text(); }
};

}  // namespace

IPlatformLinks& IPlatformLinks::DefaultInstance() {
  static auto* instance = new PlatformLinks;
  return *instance;
}
