/*
 * Works out the game's time scale each frame from pause requests and timed scale requests. Callers
 * add and remove requests through static methods, which keep them in the one GameTime; OnFrame
 * drops the expired ones, computes the scale and gives it to Clock. Any pause makes it 0.
 * Otherwise the request of highest priority decides, easing in, holding and easing out over the
 * result of those below it, down to BaseScale. SlowmotionCaller is a thin front for scene events
 * that remembers its latest request.
 */
#include "core/time/GameTime.h"

#include <stdexcept>

void GameTimeScaleData::Describe(Type<GameTimeScaleData>& type) {
  type.Field("TargetScale", &GameTimeScaleData::TargetScale);
  type.Field("Priority", &GameTimeScaleData::Priority);
  type.Field("InTime", &GameTimeScaleData::InTime);
  type.Field("HoldTime", &GameTimeScaleData::HoldTime);
  type.Field("OutTime", &GameTimeScaleData::OutTime);
}

void GameTime::Describe(Type<GameTime>& type) {
  type.Field("BaseScale", &GameTime::BaseScale);
  type.Field("InCurve", &GameTime::InCurve);
  type.Field("OutCurve", &GameTime::OutCurve);
}

void SlowmotionCaller::Describe(Type<SlowmotionCaller>& type) {
  type.Field("ScaleData", &SlowmotionCaller::ScaleData);
  type.Field("SingleRequest", &SlowmotionCaller::SingleRequest);
  type.Operation("Call", &SlowmotionCaller::Call);
  type.Operation("Cancel", &SlowmotionCaller::Cancel);
}

// --- one request -----------------------------------------------------------------------------------------------------
double GameTimeScaleRequest::GetTotalTime() const {
  // Negative times count as zero, so a request can't end before it starts.
  return std::max<double>(Data.InTime, 0) + std::max<double>(Data.HoldTime, 0) + std::max<double>(Data.OutTime, 0);
}

void GameTimeScaleRequest::StartRequest(double time) {
  StartTime = time;
  EndTime = time + GetTotalTime();
}

void GameTimeScaleRequest::Stop(double time, float scale) {
  // Only the first stop counts; a repeated one would start the easing out again and push the end
  // back.
  if (IsStopping) return;
  IsStopping = true;
  _stopTime = time;
  // The scale at the moment of stopping is kept, so that the way back starts there and not at the
  // target, which may not have been reached yet.
  _stopScale = scale;
  EndTime = time + std::max(Data.OutTime, 0.f);
}

float GameTimeScaleRequest::Evaluate(double now, float baseScale, const Curve& inCurve, const Curve& outCurve) const {
  if (IsStopping) return EvaluateStopping(now, baseScale, outCurve);
  float target = std::max(Data.TargetScale, 0.f);
  // The curves give the share of baseScale: 1 means baseScale, 0 the target. Take a target of 0.2
  // over a base of 1, with times 0.5, 1 and 0.5, started at 10. At 10.25 InCurve is read at 0.5;
  // if it gives 0.5, the scale is 0.2 + 0.8 * 0.5 = 0.6. From 10.5 to 11.5 it is 0.2, and at 11.75
  // OutCurve is read at 0.5.
  double elapsed = engine::Clamp(now - StartTime, 0.0, std::max(EndTime - StartTime, 0.0001));
  // Elapsed is at least 0, so an InTime of 0 never gets as far as the division. The same goes for
  // remaining and OutTime below.
  if (elapsed < Data.InTime) return target + (baseScale - target) * inCurve.Evaluate(float(elapsed / Data.InTime));
  double remaining = std::max(EndTime - now, 0.0);
  if (remaining < Data.OutTime)
    return target + (baseScale - target) * outCurve.Evaluate(float(1 - remaining / Data.OutTime));
  return target;
}

float GameTimeScaleRequest::EvaluateStopping(double now, float baseScale, const Curve& outCurve) const {
  // Without a time to ease out, the base applies at once, and nothing is divided by zero.
  if (Data.OutTime <= 0) return baseScale;
  float t = engine::Clamp01(float((now - _stopTime) / Data.OutTime));
  return _stopScale + (baseScale - _stopScale) * outCurve.Evaluate(t);
}

// --- all of them -----------------------------------------------------------------------------------------------------
Ref<GameTime> GameTime::_instance;

GameTime* GameTime::Instance() {
  // One placed in the scene is preferred, as it brings its own BaseScale and curves; a bare one is
  // created only when none is found.
  if (!_instance) _instance = Scenes::FindFirst<GameTime>();
  if (!_instance) _instance = Object::Create("GameTime")->Add<GameTime>();
  return _instance.Get();
}

// This is the value of the last OnFrame, so a request added since then doesn't show yet, whereas
// IsPaused looks at the list itself and changes at once.
float GameTime::Scale() { return Instance()->_currentScale; }
bool GameTime::IsPaused() { return Instance()->HasPauseRequests(); }

void GameTime::OnCreate() {
  // The extra one leaves the clock alone when it goes, because OnDestroy returns early for it.
  if (_instance && _instance != this) return Object::Destroy(Self());
  _instance = this;
  _currentScale = Clock::Scale();
}

void GameTime::OnDestroy() {
  if (_instance != this) return;
  _instance = nullptr;
  Clock::SetScale(1);  // the next scene may have no GameTime
}

void GameTime::OnFrame() {
  // Requests are stamped and judged by the same clock. Mixing in another would make StartTime and
  // now impossible to compare.
  double now = Clock::Real();
  std::erase_if(_scaleRequests, [now](const auto& request) { return request->IsExpired(now); });
  // INT64_MAX as the limit lets the topmost request take part. A pause only hides the scale
  // requests: their times aren't moved, so they can run out while it lasts.
  _currentScale = HasPauseRequests() ? 0 : std::max(0.f, GetScaleBelowPriority(INT64_MAX, now));
  Clock::SetScale(_currentScale);
}

bool GameTime::HasPauseRequests() const {
  // An entry that has become null no longer holds the game.
  return std::any_of(_pauseRequests.begin(), _pauseRequests.end(), [](const auto& request) { return bool(request); });
}

GameTimePauseRequest* GameTime::AddPauseRequest(GameTimePauseRequest* request) {
  if (!request) throw std::invalid_argument("The argument \"request\" is missing");
  auto& held = Instance()->_pauseRequests;
  std::erase(held, nullptr);
  // The same request is held once however often it is added, so a single RemovePauseRequest is
  // enough to release it.
  if (std::find(held.begin(), held.end(), request) == held.end()) held.push_back(request);
  return request;
}

void GameTime::RemovePauseRequest(GameTimePauseRequest* request) {
  // Uses _instance and not Instance(), so that a removal while a scene is being taken down doesn't
  // create a new GameTime.
  if (_instance) std::erase(_instance->_pauseRequests, request);
}

std::shared_ptr<GameTimeScaleRequest> GameTime::AddScaleRequest(const GameTimeScaleData& data) {
  auto request = std::make_shared<GameTimeScaleRequest>();
  request->Data = data;
  request->StartRequest(Clock::Real());
  Instance()->_scaleRequests.push_back(request);
  // The list and the caller share the request; the caller needs it for StopScaleRequest.
  return request;
}

void GameTime::StopScaleRequest(const std::shared_ptr<GameTimeScaleRequest>& request) {
  if (!_instance || !request) return;
  auto& requests = _instance->_scaleRequests;
  // A request that has expired is no longer in the list, and there is nothing left to ease out.
  if (std::find(requests.begin(), requests.end(), request) == requests.end()) return;
  double now = Clock::Real();
  request->Stop(now, request->Evaluate(now, _instance->GetScaleBelowPriority(request->Data.Priority, now),
                                       _instance->InCurve, _instance->OutCurve));
}

namespace {

// Higher priority wins; at the same priority the slower target does, so 0.2 goes before 0.5, and
// between nearly equal targets the later start.
bool HasHigherPriority(const GameTimeScaleRequest& candidate, const GameTimeScaleRequest& best) {
  const GameTimeScaleData &a = candidate.Data, &b = best.Data;
  if (a.Priority != b.Priority) return a.Priority > b.Priority;
  if (engine::Approximately(a.TargetScale, b.TargetScale)) return candidate.StartTime > best.StartTime;
  return a.TargetScale < b.TargetScale;
}

}  // namespace

const GameTimeScaleRequest* GameTime::GetTopScaleRequestBelowPriority(double now, int64_t priority) const {
  const GameTimeScaleRequest* best = nullptr;
  for (const auto& request : _scaleRequests)
    if (!request->IsExpired(now) && request->Data.Priority < priority && (!best || HasHigherPriority(*request, *best)))
      best = request.get();
  return best;
}

// Each request eases from and back to what those of lower priority make of the moment.
float GameTime::GetScaleBelowPriority(int64_t priority, double now) const {
  const GameTimeScaleRequest* top = GetTopScaleRequestBelowPriority(now, priority);
  // Say BaseScale is 1, A has priority 1 and target 0.5, B priority 5 and target 0.1. B is found
  // first and asks for the scale below 5, which is A's, and A asks below 1, which is BaseScale.
  // While both hold, the result is 0.1; with B halfway out and the curve at 0.5 it is 0.1 + 0.4 *
  // 0.5 = 0.3. The limit falls with each call, so the recursion ends, and others of the same
  // priority as the top one are left out.
  return top ? top->Evaluate(now, GetScaleBelowPriority(top->Data.Priority, now), InCurve, OutCurve) : BaseScale;
}

// --- for scene events ------------------------------------------------------------------------------------------------
void SlowmotionCaller::Call(float duration) {
  // Without SingleRequest the earlier ones run to their own end, and Cancel reaches only the
  // newest.
  if (SingleRequest) Cancel();
  GameTimeScaleData data = ScaleData;
  // The duration replaces just the hold: with 0.5 in and 0.5 out, a call with 2 lasts 3 seconds in
  // all.
  data.HoldTime = duration;
  _activeRequest = GameTime::AddScaleRequest(data);
}

void SlowmotionCaller::Cancel() {
  GameTime::StopScaleRequest(_activeRequest);
  // Forgotten after the stop; a second Cancel passes null, which StopScaleRequest ignores.
  _activeRequest = nullptr;
}
