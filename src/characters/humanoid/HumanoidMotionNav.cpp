/*
 * Carries out motion commands with a navigation agent. SendCommand drops the old command, records
 * the new one and starts CommandExecutionIE, which waits for covers and links, finds a path and
 * follows it until the command completes or is given up. Listeners may send another command in the
 * middle of a step, so the steps hold a ticket of _executionCor and leave off once it has lapsed.
 * A second routine carries him over links, and OnFrame turns the body and feeds the animator from
 * the shared State.
 */
#include "characters/humanoid/HumanoidMotionNav.h"

#include "characters/humanoid/HumanoidParts.h"
#include "engine/navigation/NavAgent.h"

namespace {

// How near the agent itself must come to be done; the StoppingDistance field is where the last
// steps begin.
constexpr float AgentStoppingDistance = 0.05f;  // metres
constexpr float AlreadyThere = 0.1f;
constexpr float MoveLoopTimeout = 2;  // seconds that he waits for his legs
constexpr float MoveValueDamping = 0.15f;
// Compared with a squared length, so it means about 0.22 metres a second, or 0.22 metres from the
// end of a link.
constexpr float LeastTurningSpeed = 0.05f;  // squared

}  // namespace

// While the waypoint exists its present place counts, so one that has moved is still found;
// otherwise the stored point serves.
Vec3 HumanoidMotionNav::CommandData::TargetPosition() const { return WayPoint ? WayPoint->Self()->Position() : Point; }

void HumanoidMotionNav::Init(Humanoid* owner) {
  Owner = owner;
  _currentCommand.SetDefault();
  Agent->MovesObject = true;
  // TraverseLinkIE takes him across instead, at his own speed.
  Agent->CrossesLinks = false;
  Agent->StoppingDistance = AgentStoppingDistance;
}

void HumanoidMotionNav::Enable() {
  if (Owner && !Owner->IsAlive()) _offMeshLinkCor.Stop();  // he gets up, maybe elsewhere
  Agent->SetEnabled(true);
}
void HumanoidMotionNav::Disable() { Agent->SetEnabled(false); }
WayPoint* HumanoidMotionNav::GetCurrentTarget() const { return _currentCommand.WayPoint.Get(); }

void HumanoidMotionNav::SetMoveMode(MoveModes moveMode) {
  MoveMode = moveMode;
  // Goes straight to the agent, so a change of mode also takes effect in the middle of a move.
  Agent->Speed = moveMode == MoveModes::Walk ? WalkSpeed : moveMode == MoveModes::Crouch ? CrouchSpeed : RunSpeed;
}

void HumanoidMotionNav::BeginManualControl() {
  // The link goes first, so that the end of the crossing gives the body back to the agent before
  // the agent is stopped and switched off.
  _offMeshLinkCor.Stop();
  ForceStop();
  Disable();
}

void HumanoidMotionNav::EndManualControl() {
  Enable();
  // The body was moved without the agent, which has to start again from where the body stands now.
  Agent->Warp(Self()->Position());
  StopAgent();
  _currentCommand.SetDefault();
}

// Being switched off took the command's routine with it: he sets out anew.
void HumanoidMotionNav::OnEnable() {
  if (!InProcess() || _executionCor.Running()) return;
  // Copied before ForceStop, which cancels the current command. The copy's state is reset so that
  // it starts like a new one.
  CommandData command = _currentCommand;
  command.State = CommandStates::None;
  ForceStop();
  if (_executionCor.Running()) return;  // a listener has sent him on
  // Keeps InProcess true during the frame of waiting.
  State = MotionState::Preparing;
  _executionCor.Start(this, ResumeIE(command));
}

Routine HumanoidMotionNav::ResumeIE(CommandData command) {
  co_await NextFrame();  // until all of him is awake
  if (Agent->Enabled() && Owner->IsAlive()) SendCommand(command);
  else ForceStop();
}

// --- giving and taking back commands ---------------------------------------------------------------------------------

void HumanoidMotionNav::MoveToPoint(WayPoint* wayPoint) { SendTo(wayPoint, false); }
void HumanoidMotionNav::MoveToPoint(Vec3 point) { SendCommand({.Point = point}); }
void HumanoidMotionNav::TeleportToPoint(WayPoint* wayPoint) { SendTo(wayPoint, true); }

void HumanoidMotionNav::SendTo(WayPoint* wayPoint, bool teleport) {
  if (!wayPoint) return Log::Error("WayPoint is null", this);
  // With its place, should it be destroyed on the way.
  SendCommand({.IsTeleport = teleport, .Point = wayPoint->Self()->Position(), .WayPoint = wayPoint});
}

void HumanoidMotionNav::SendCommand(CommandData command) {
  if (!Agent->EnabledAndActive()) return;
  // The argument is worked out before Interrupt clears _done. It is true only when the last target
  // was a waypoint without a shelter that he has already entered.
  Interrupt(IsWayPointEntryTarget() && _done.WayPointEntryHandled);  // through a waypoint he runs on without a stop
  _executionCor.Stop();                                              // of a command that a listener gave meanwhile
  // If a listener of PrepareMoveEvent gives another command, this ticket lapses and the older
  // command doesn't start over the newer one.
  RoutineSlot::Ticket newest(_executionCor);
  // Stored before the event, so that listeners already see the new target.
  _currentCommand = command;
  _done = {};
  PrepareMoveEvent.Raise(command.WayPoint.Get());
  if (newest) _executionCor.Start(this, CommandExecutionIE());
}

void HumanoidMotionNav::Interrupt(bool preservePath) {
  _executionCor.Stop();
  _needStopping = false;
  _done = {};
  // Read before Cancel changes it. A command that hadn't got as far as running is dropped without
  // a CancelEvent.
  bool wasRunning = _currentCommand.State == CommandStates::Run;
  _currentCommand.Cancel();
  if (!preservePath) {
    _useMoveAnimation = false;
    StopAgent();
  }
  // Comes last, when the old command is cleared away, so nothing here can undo what a listener
  // orders.
  if (wasRunning) CancelEvent.Raise();
}

void HumanoidMotionNav::ForceStop() {
  Interrupt(false);
  if (_executionCor.Running()) return;  // a listener has sent him on
  State = MotionState::Idle;
  WriteAnimationValues();
}

void HumanoidMotionNav::StopAgent() {
  Agent->SetStopped(true);
  Agent->ResetPath();
}

// --- one command -----------------------------------------------------------------------------------------------------

Routine HumanoidMotionNav::CommandExecutionIE() {
  RoutineSlot::Ticket running(_executionCor);
  State = MotionState::Preparing;
  // If he stands on a link, he is brought across first. The command waits for that, as the agent
  // doesn't move the body meanwhile.
  CrossLinkIfOnOne();
  while (_offMeshLinkCor.Running()) co_await NextFrame();
  _currentCommand.Run();
  while (!IsMovePrepared()) co_await NextFrame();
  if (_currentCommand.IsTeleport) co_return Teleport();

  if (WayPoint* wayPoint = GetCurrentTarget()) {
    // The waypoint may answer with another command, hence the check of the ticket after it.
    wayPoint->OnIncoming(Self());
    if (!running) co_return;
    if (Distance(Self()->Position(), _currentCommand.TargetPosition()) <= AlreadyThere)
      co_return co_await ArriveAtOnceIE();
  }

  // One who runs on from a passed waypoint still has his old path and keeps moving while the new
  // one is sought. Anyone else is held until his legs are ready.
  if (!Agent->HasPath()) Agent->SetStopped(true);
  Agent->SetDestination(_currentCommand.TargetPosition());
  while (Agent->PathPending()) co_await NextFrame();
  // A path that leads only part of the way is refused, not followed as far as it goes.
  if (!IsPathComplete()) co_return ForceStop();
  float distance = Distance(Self()->Position(), Agent->Destination());
  // Too short for a walk: he is put there instead.
  if (distance < MinDistanceForMove) co_return co_await ArriveAtOnceIE();

  State = MotionState::Moving;
  _useMoveAnimation = distance >= MoveAnimationThreshold();
  MoveEvent.Raise();
  if (!running) co_return;
  WriteAnimationValues();
  // Holds the body until the legs are in their loop, so that he doesn't slide, but for two seconds
  // at most. A move too short for the animation skips the wait.
  for (double latest = Clock::Game() + MoveLoopTimeout;
       _useMoveAnimation && !Owner->Animation->IsInMoveLoop() && Clock::Game() < latest;)
    co_await NextFrame();
  Agent->SetStopped(false);

  co_await MoveToDestinationIE();
  if (!running) co_return;
  // The agent may stop up to 0.05 metres short, while a cover wants him exactly in place.
  if (IsShelterEntryTarget()) WarpToTargetPosition();
  CompleteCommand();
}

// He sets out once he has left his cover, unless it is the one that he is sent to.
bool HumanoidMotionNav::IsMovePrepared() const {
  const HumanoidCoverController* cover = Cover();
  if (!cover) return true;
  // Going into or out of a cover is waited out, even if it is the one that he is sent to.
  if (cover->InCoverTransition()) return false;
  const WayPoint* target = GetCurrentTarget();
  return !cover->InCover() || (target && cover->IsAtCurrentCover(target->ChildShelter.Get()));
}

void HumanoidMotionNav::Teleport() {
  RoutineSlot::Ticket running(_executionCor);
  WarpToTargetPosition();
  StopAgent();
  if (IsShelterEntryTarget()) StartDestinationTransition();
  if (!running) return;
  // The slot is emptied before the event, so that a command from a listener isn't stopped together
  // with this one.
  _executionCor.Stop();
  _currentCommand.Complete();
  State = MotionState::Destination;
  TeleportEvent.Raise();
}

Routine HumanoidMotionNav::ArriveAtOnceIE() {
  RoutineSlot::Ticket running(_executionCor);
  EnterWayPointOnce();
  if (!running) co_return;
  if (IsShelterEntryTarget()) {
    StartDestinationTransition();
    // Gives the cover a frame between the start of the transition and the arrival.
    co_await NextFrame();
  }
  WarpToTargetPosition();
  CompleteCommand();
}

float HumanoidMotionNav::MoveAnimationThreshold() const {
  // From one standing cover to another a distance of its own decides whether the legs are
  // animated.
  bool betweenStandingCovers = IsShelterEntryTarget() && Cover() &&
                               Cover()->StandingType() == Shelter::ShelterType::Stay &&
                               GetCurrentTarget()->ChildShelter->Type == Shelter::ShelterType::Stay;
  return betweenStandingCovers ? StayCoverMoveAnimationDistance : MoveAnimationDistance;
}

Routine HumanoidMotionNav::MoveToDestinationIE() {
  RoutineSlot::Ticket running(_executionCor);
  for (;; co_await NextFrame()) {
    if (!Agent->Enabled() || (!Agent->PathPending() && !IsPathComplete())) co_return ForceStop();  // the way is gone
    CrossLinkIfOnOne();
    // Whether he must brake is settled only while he is farther away than StoppingDistance. With a
    // walk of 2 and a run of 4 metres a second, more than 3 sets it, and in run mode it then stays
    // set although he slows down.
    float left = Agent->RemainingDistance();
    // One who comes running and is told to walk on has slowed down long before the end.
    if (left > StoppingDistance)
      _needStopping =
          Agent->Velocity().Length() > (WalkSpeed + RunSpeed) / 2 || (_needStopping && MoveMode == MoveModes::Run);

    // The flag is exchanged last, so it is used up only when the other conditions hold, and the
    // event comes once for a command.
    if (ApplyCameraOffsetsByDistance && GetCurrentTarget() && left < ApplyCameraOffsetsDistance &&
        !std::exchange(_done.CameraOffsetsApplied, true))
      CameraOffsetEvent.Raise(GetCurrentTarget());
    // Each call may bring a new command, so the ticket is asked again before every further step.
    if (running && left < StoppingDistance) EnterWayPointOnce();
    // One who walks to an ordinary waypoint has nothing to brake and gets no transition; one bound
    // for a cover gets it at any speed.
    if (running && left < StoppingDistance && (_needStopping || IsShelterEntryTarget())) StartDestinationTransition();
    if (!running) co_return;

    // A cover gets at least a frame to prepare for him.
    bool tooSoon = IsShelterEntryTarget() && Clock::Frame() <= _done.DestinationTransitionStartFrame;
    // With a transition begun in frame 100, a cover is reached in frame 101 at the earliest.
    if (!Agent->PathPending() && left <= Agent->StoppingDistance && !tooSoon) co_return;
  }
}

bool HumanoidMotionNav::IsPathComplete() const { return Agent->PathStatus() == engine::PathStatus::Complete; }

void HumanoidMotionNav::EnterWayPointOnce() {
  // The flag is set before Enter is called, so a command given from within it finds the waypoint
  // handled and keeps the path.
  if (IsWayPointEntryTarget() && !std::exchange(_done.WayPointEntryHandled, true)) GetCurrentTarget()->Enter(Self());
}

void HumanoidMotionNav::StartDestinationTransition() {
  if (std::exchange(_done.DestinationTransitionStarted, true)) return;
  RoutineSlot::Ticket running(_executionCor);
  // Taken and cleared before the event, so that a later command doesn't inherit the braking.
  bool brakes = std::exchange(_needStopping, false);
  _done.DestinationTransitionStartFrame = Clock::Frame();
  if (WayPoint* wayPoint = GetCurrentTarget()) DestinationTransitionEvent.Raise(wayPoint);
  if (running && brakes) State = MotionState::Stopping;
  WriteAnimationValues();
}

void HumanoidMotionNav::WarpToTargetPosition() {
  Vec3 target = _currentCommand.TargetPosition();
  // Only the place on the ground is taken from a cover; he keeps his own height.
  if (IsShelterEntryTarget()) target.y = Self()->Position().y;
  // One who was put there stays, also on a ledge that the mesh leaves out.
  if (Distance(Self()->Position(), target) > 0.001f) Agent->Warp(target);
}

void HumanoidMotionNav::CompleteCommand() {
  // Remembered now, because a listener of DestinationEvent may replace the command. As a Ref it
  // can also be tested below, should the waypoint be gone by then.
  Ref<WayPoint> toEnter = IsWayPointEntryTarget() && !_done.WayPointEntryHandled ? GetCurrentTarget() : nullptr;
  _done.WayPointEntryHandled = true;
  _currentCommand.Complete();
  StopAgent();
  // All of this is settled before the event, so that a command given by a listener starts cleanly
  // and isn't stopped here.
  _executionCor.Stop();
  _needStopping = _useMoveAnimation = false;
  State = MotionState::Destination;
  DestinationEvent.Raise();
  if (toEnter) toEnter->Enter(Self());
}

bool HumanoidMotionNav::IsWayPointEntryTarget() const {
  return GetCurrentTarget() && !GetCurrentTarget()->HasShelter();
}
bool HumanoidMotionNav::IsShelterEntryTarget() const { return GetCurrentTarget() && GetCurrentTarget()->HasShelter(); }

HumanoidCoverController* HumanoidMotionNav::Cover() const {
  return Owner->CombatController ? Owner->CombatController->Cover.Get() : nullptr;
}

// --- links -----------------------------------------------------------------------------------------------------------

// Takes the body from the agent while it lives. However the crossing ends, he isn't left hanging over the gap but
// stands behind it.
class HumanoidMotionNav::LinkCrossing {
 public:
  LinkCrossing(const Humanoid* who, engine::NavAgent* agent)
      : _who(who),
        _agent(agent),
        _start(agent->Self()->Position()),
        _end(agent->LinkEnd()),
        _movedObject(std::exchange(agent->MovesObject, false)) {}
  LinkCrossing(const LinkCrossing&) = delete;
  // Runs after a finished crossing and also when the routine is stopped halfway. In the second
  // case he is set down at the far end, unless his object is being destroyed. Only the living are
  // reported, since a dead man's crossing is left unfinished as a matter of course.
  ~LinkCrossing() {
    if (!_agent) return;
    if (!Arrived() && !_agent->Self()->Doomed()) {
      if (_who->IsAlive()) Log::Error("Линк прерван", _agent.Get());
      Put(1);
    }
    _agent->CompleteLink();
    _agent->MovesObject = _movedObject;
  }

  float Length() const { return Distance(_start, _end); }
  bool Arrived() const { return _progress >= 1; }
  void Advance(float seconds, float duration) { Put(engine::Advance(_progress, seconds, duration)); }

 private:
  void Put(float progress) {
    _progress = progress;
    const Vec3 position = Lerp(_start, _end, progress);
    _agent->Self()->SetPosition(position);
    // The agent doesn't move the object during the crossing, so both are put in the same place to
    // keep them from drifting apart.
    _agent->SetNextPosition(position);
  }

  const Humanoid* _who;
  Ref<engine::NavAgent> _agent;
  Vec3 _start, _end;
  bool _movedObject;
  float _progress = 0;
};

void HumanoidMotionNav::CrossLinkIfOnOne() {
  if (Agent->OnLink() && !_offMeshLinkCor.Running()) _offMeshLinkCor.Start(this, TraverseLinkIE());
}

Routine HumanoidMotionNav::TraverseLinkIE() {
  LinkCrossing crossing(Owner.Get(), Agent.Get());
  // Three metres at 2 metres a second take 1.5 seconds. The lower bound keeps a speed of zero from
  // dividing by zero.
  const float duration = crossing.Length() / std::max(Agent->Speed, 0.01f);
  // For the dead this goes on waiting without progress, until he lives again or the routine is
  // stopped, as Enable does.
  for (;; co_await NextFrame()) {
    if (Owner->IsAlive()) crossing.Advance(Clock::GameStep(), duration);  // the dead fall where they are
    if (crossing.Arrived()) break;
  }
  Agent->CompleteLink();
  // The command may have changed during the crossing, so its target is set again. One that isn't
  // running yet sets it in CommandExecutionIE.
  if (_currentCommand.State == CommandStates::Run) Agent->SetDestination(_currentCommand.TargetPosition());
}

// --- every frame -----------------------------------------------------------------------------------------------------

void HumanoidMotionNav::OnFrame() {
  const bool lives = Owner && Owner->IsAlive();
  Agent->IsAvoided = lives;  // nobody runs on the spot before the fallen
  if (!lives) return;
  if (IsMoving()) TurnBody();
  // Crouching leaves the last value in place.
  if (MoveMode != MoveModes::Crouch) _moveAnimationValue = MoveMode == MoveModes::Run ? 1 : 0.5f;
  WriteAnimationValues();
}

void HumanoidMotionNav::TurnBody() {
  if (Cover() && Cover()->IsControllingRotation()) return;
  // On a link he faces its far end, because there he is moved by hand and not by the agent's
  // velocity.
  Vec3 direction = (Agent->OnLink() ? Agent->LinkEnd() - Self()->Position() : Agent->Velocity()).Flat();
  // Turns by a share of what is left: at a RotationSpeed of 10 and a step of 0.02 seconds, a fifth
  // each frame. The clamp keeps a long frame from overshooting. Below the least speed he keeps his
  // direction.
  if (direction.SqrLength() > LeastTurningSpeed)
    Self()->SetRotation(
        Slerp(Self()->Rotation(), Quat::Look(direction), engine::Clamp01(Clock::GameStep() * RotationSpeed)));
}

// Also called by the steps of a command, so that the animator learns of a new state without
// waiting for the next frame.
void HumanoidMotionNav::WriteAnimationValues() {
  if (!Owner) return;
  engine::Animator* animator = Owner->Body->GetAnimator.Get();
  // Between a passed waypoint and the path to the next one the state is Preparing although he
  // still runs; without this his legs would stop for that time.
  bool runsOn = State == MotionState::Preparing && Agent->HasPath() && !Agent->Stopped();
  animator->SetBool("IsMove", _useMoveAnimation && (State == MotionState::Moving || runsOn));
  animator->SetBool("IsStopping", State == MotionState::Stopping);
  animator->SetBool("IsCrouching", MoveMode == MoveModes::Crouch);
  animator->SetFloat("MoveValue", _moveAnimationValue, MoveValueDamping, Clock::GameStep());
}

void HumanoidMotionNav::Describe(Type<HumanoidMotionNav>& type) {
  type.Base<HumanoidMotion>();
  type.FrameOrder(engine::Order::Motion);
  type.Field("Agent", &HumanoidMotionNav::Agent);
  type.Field("StoppingDistance", &HumanoidMotionNav::StoppingDistance);
  type.Field("RotationSpeed", &HumanoidMotionNav::RotationSpeed);
  type.Field("RunSpeed", &HumanoidMotionNav::RunSpeed);
  type.Field("WalkSpeed", &HumanoidMotionNav::WalkSpeed);
  type.Field("CrouchSpeed", &HumanoidMotionNav::CrouchSpeed);
  type.Field("MinDistanceForMove", &HumanoidMotionNav::MinDistanceForMove);
  type.Field("MoveAnimationDistance", &HumanoidMotionNav::MoveAnimationDistance);
  type.Field("StayCoverMoveAnimationDistance", &HumanoidMotionNav::StayCoverMoveAnimationDistance);
  type.Field("ApplyCameraOffsetsByDistance", &HumanoidMotionNav::ApplyCameraOffsetsByDistance);
  type.Field("ApplyCameraOffsetsDistance", &HumanoidMotionNav::ApplyCameraOffsetsDistance);
}
