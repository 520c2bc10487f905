#include "sdk/review/IReviewManager.h"
#include "standins/Standins.h"

namespace {

// There is no store here: a review is written down and shows nothing. "fails" is the name of an error code.
class ReviewManager : public IReviewManager {
 public:
  std::shared_ptr<Flow> RequestReviewFlow() override { return Start("Review.RequestFlow"); }
  std::shared_ptr<Flow> LaunchReviewFlow(const Flow&) override { return Start("Review.LaunchFlow"); }

 private:
  static std::shared_ptr<Flow> Start(const std::string& call) {
    auto flow = std::make_shared<Flow>();
    Standins::Ask(call, {}, [flow](const engine::Value& answer) {
      flow->Error = answer["fails"].Text();
      flow->IsDone = true;
    });
    return flow;
  }
};

}  // namespace

IReviewManager& IReviewManager::DefaultInstance() {
  static ReviewManager instance;
  return instance;
}
