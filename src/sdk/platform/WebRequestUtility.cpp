/*
 * Sends a GET on a worker thread and reports back from a routine, so the caller's functions don't
 * run on the worker.
 */
#include "sdk/platform/WebRequestUtility.h"

#include "engine/device/Device.h"
#include "engine/device/WebRequest.h"
#include "engine/device/Worker.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/kernel/Tessaro.h"

void WebRequestUtility::SendWebRequest(const std::string& url, std::function<void()> onSuccess,
                                       std::function<void()> onFail) {
  // The runner is used unchecked, so Tessaro's instance, which binds it, must exist by now.
  Tessaro::ServiceLocator().Resolve<IRoutineRunner>()->Run(
      ProcessWebRequest(url, std::move(onSuccess), std::move(onFail)));
}

Routine WebRequestUtility::ProcessWebRequest(std::string url, std::function<void()> onSuccess,
                                             std::function<void()> onFail) {
  if (engine::Device::Reach() == engine::NetworkReach::None) {
    Log::Warning("Failed start WebRequest: NoInternet");
    if (onFail) onFail();
    co_return;
  }
  Log::Info("Start WebRequest: URL: " + url);
  // Shared with the worker, so the number outlives whichever of the two ends first. It is read
  // only after the job is done.
  auto code = std::make_shared<int>(0);
  std::shared_ptr<engine::Job> job = engine::Worker::Start([url, code] { *code = engine::WebRequest::Get(url); });
  co_await job;
  // The starting 0 counts as no answer; 200 and 302 succeed, 404 fails.
  bool answered = *code >= 1 && *code <= 399;
  Log::Info(answered ? "WebRequest completed successfully: " + url
                     : format("WebRequest Failed: Code: {} URL: {}", *code, url));
  if (const std::function<void()>& tell = answered ? onSuccess : onFail) tell();
}
