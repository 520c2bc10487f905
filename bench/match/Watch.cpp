/*
 * Watches one team match as the game plays it and gathers its figures and faults. Begin hooks a
 * function to either end of the frame. Once a PVPmanager is in its Run state, EndFrame makes the
 * one Match, which listens to hits and kills and looks at fighters, waypoints and the player's
 * buttons in each frame. When the match leaves Run or lasts too long, End works out the shares and
 * stops the program. All of this shares file-level state, so a process can watch only one match,
 * and the figures are complete only after End.
 */
#include "bench/match/Watch.h"

#include <algorithm>
#include <csignal>
#include <ctime>
#include <fstream>
#include <map>
#include <set>

#include "bench/Callers.h"
#include "characters/combat/HumanoidCombatController.h"
#include "characters/humanoid/Humanoid.h"
#include "engine/physics/Collider.h"
#include "engine/render/Graphics.h"
#include "engine/render/Window.h"
#include "engine/scene/Frame.h"
#include "engine/ui/widgets/Button.h"
#include "missions/level/LevelResult.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointSettings.h"
#include "teammatch/manager/MatchDeaths.h"
#include "teammatch/manager/MatchPlaces.h"
#include "teammatch/manager/PVPFlagCaptureZone.h"
#include "teammatch/ui/PVPPlayerUI.h"
#include "weapons/base/WeaponDataSO.h"

using engine::Frame;
using engine::Step;

namespace {

constexpr float LongestAnswer = 5, LongestIdle = 20, LongestStuck = 3, LongestMatch = 600;  // seconds
constexpr int BetweenPictures = 15;  // seconds: each takes as long as ten seconds of play

MatchFigures seen;
std::filesystem::path folder;
// Processor seconds: when this frame began, and the sum over the match's frames.
double frameBegan = 0, busy = 0;

// Counts only the time this thread was computing, so waiting, or other matches on the same
// machine, don't make the game look slower.
double ThreadTime() {
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

// Checks run each frame and would repeat a fault hundreds of times, so the same text is kept once.
void AddFault(std::string text) {
  if (std::ranges::find(seen.Faults, text) == seen.Faults.end()) seen.Faults.push_back(std::move(text));
}

// The event handlers hold this, so a Match mustn't move. It is made in place in the optional below
// and stays there.
class Match {
 public:
  explicit Match(PVPmanager& manager) : _manager(&manager) {
    // One entry for each team, as Count uses the team's index.
    seen.Kills.assign(manager.Teams.size(), 0);
    manager.Deaths->KillLogged.Add(nullptr,
                                   [this](std::shared_ptr<const MatchDeaths::KillLogEntry> kill) { Count(*kill); });
    auto& health = *manager.Player->HealthController;
    health.HitEvent.Add(nullptr, [this, &health](DamageData damage, HumanoidBodyPart::PartTypes) {
      // Whatever is neither explosion nor fire passes for a bullet. The death handler below reads
      // this, so it judges by the last hit reported before it.
      _byBullet = damage.Type != DamageTypes::Explosion && damage.Type != DamageTypes::Fire;
      if (_byBullet) seen.HardestBullet = std::max(seen.HardestBullet, damage.Value / health.MaxHealth());
    });
    // With full health last seen at 50.0, a death by bullet at 50.8 counts and one at 51.2
    // doesn't.
    health.DeadEvent.Add(nullptr,
                         [this](DamageData) { seen.SuddenDeaths += _byBullet && Clock::Game() < _wholeAt + 1; });
    if (!folder.empty()) _track.open(folder / "track.csv");
  }

  void AddFrame(bool allocates) {
    ++_frames;
    _allocating += allocates;
    // Reached again in each frame after the end too, where End does nothing more.
    if (!_manager || _manager->State() != LevelManager::States::Run || seen.Seconds > LongestMatch) return End();
    seen.Seconds += Clock::GameStep();
    const PVPmanager::FighterList roster = _manager->Fighters();
    for (const Ref<PVPPlayerController>& member : *roster)
      if (member) Look(*member);
    const PlayerHealth& health = *_manager->Player->HealthController;
    if (health.IsAlive() && health.HealthFraction() >= 1) _wholeAt = Clock::Game();
    CheckPoints();
    CheckOrders();
    // _second is the next one due, and is raised before it is used: the first picture is 001.png,
    // and Track writes one less as well.
    if (seen.Seconds >= float(_second)) {
      ++_second;
      if (_track) Track();
      if (std::getenv("PICTURES")) engine::Window::SavePicture(folder / format("{:03}.png", _second - 1));
      else if (_second % BetweenPictures == 0) Draw();
    }
  }

 private:
  struct Life {
    // Both start when the fighter is first looked at, so one who joins at second 90 hasn't been
    // idle for 90.
    double IdleSince = Clock::Game(), AskedAt = Clock::Game();
  };

  void Look(PVPPlayerController& fighter) {
    Life& life = _lives[fighter.Id()];
    const double now = Clock::Game();
    const bool alive = fighter.IsOperational(), player = !fighter.IsBot();
    const bool moves = alive && fighter.IsMoving(), fires = alive && fighter.Controlled->CombatController->CanShoot();
    // Whatever excuses standing still sets the clock back, so idle time only builds up for a
    // living bot without a break.
    if (!alive || moves || fires || player || RaisesFlag(fighter)) life.IdleSince = now;
    if (!alive || !fighter.IsNavigationPending()) life.AskedAt = now;
    if (alive) {
      // Sums over fighters and frames: two alive for 100 frames make 200, and if each moved in 50
      // of them, the share is 0.5.
      _living += 1;
      _moving += moves;
      _firing += fires;
    }
    const float idle = float(now - life.IdleSince);
    seen.LongestIdle = std::max(seen.LongestIdle, idle);
    // Names the second in which the idling began, which stays put while the idling goes on, so
    // AddFault can drop the repeats.
    if (idle > LongestIdle)
      AddFault(format("{} stands idle at {:.0f} {:.0f} from second {:.0f} on", fighter.DisplayName(),
                      fighter.TacticalPosition().x, fighter.TacticalPosition().z, seen.Seconds - idle));
    if (now - life.AskedAt > LongestAnswer) AddFault(fighter.DisplayName() + " gets no answer to a request");
  }

  bool RaisesFlag(const PVPPlayerController& fighter) const {
    const auto* flag = Scenes::FindFirst<PVPFlagCaptureZone>();
    // Only the team that is capturing has a reason to stand at the flag.
    if (!flag || !flag->IsCapturing() || flag->CapturingTeamIndex != _manager->GetCharacterTeam(&fighter)) return false;
    const Vec3 place = fighter.TacticalPosition();
    return Distance(flag->Get<engine::Collider>()->Bounds().Nearest(place), place) < 0.1f;
  }

  // Whoever has nobody to fight must be able to go on, but for where he holds the flag.
  void CheckOrders() {
    const PVPPlayerUI& orders = *Scenes::FindFirst<PVPPlayerUI>(true);
    const bool waits = orders.CurrentState() == PVPPlayerUI::ControlState::Advance &&
                       !_manager->IsAtFlag(_manager->ScenePlayer->TacticalPosition());
    // Any one of the buttons, for a single frame, starts the wait anew. The fault needs more than
    // three seconds without a break.
    if (!waits || orders.AdvanceButton->Self()->ActiveSelf() || orders.LeftButton->Self()->ActiveSelf() ||
        orders.RightButton->Self()->ActiveSelf())
      _freeAt = Clock::Game();
    if (Clock::Game() <= _freeAt + LongestStuck) return;
    const Vec3 place = _manager->ScenePlayer->TacticalPosition();
    AddFault(format("the player can neither go on nor fight at {:.0f} {:.0f}", place.x, place.z));
  }

  // Occupied and reserved points share one set, so a fighter's reservation also clashes with
  // another's standing there. An insert that finds the id taken shows the second holder. The dead
  // hold nothing.
  void CheckPoints() {
    std::set<uint32_t> held;
    for (const MatchPlaces::WaypointOccupancy& entry : _manager->Places->OccupiedWaypoints())
      if (entry.Character && entry.Character->IsAlive())
        for (const Ref<PVPWaypointSettings>& point : {entry.OccupiedPoint, entry.ReservedPoint})
          if (point && point != (point.Id() == entry.OccupiedPoint.Id() ? entry.ReservedPoint : nullptr) &&
              !held.insert(point.Id()).second)
            AddFault(format("{} is held by two", point->Self()->Path()));
  }

  void Count(const MatchDeaths::KillLogEntry& kill) {
    const PVPPlayerController* killer = kill.Killer.Get();
    const int team = _manager->GetCharacterTeam(killer), victim = _manager->GetCharacterTeam(kill.Victim.Get());
    // A kill of team 1 on team 0 raises Kills[1]. One on a team mate raises only FriendlyKills, so
    // it doesn't help the score.
    if (killer && killer != kill.Victim.Get() && team >= 0 && team == victim) ++seen.FriendlyKills;
    else if (team >= 0) ++seen.Kills[size_t(team)];
  }

  void End() {
    // The exchange lets only the first call through, so the figures aren't reckoned twice.
    if (std::exchange(_over, true) || !_manager) return;
    const LevelResult* result = _manager->LastResult();
    // A match cut off for its length without a result counts as neither ended nor won.
    seen.Ended = result;
    seen.Won = result && result->Context.IsWon;
    // 180 seconds of play in 9 of computing give 20.
    seen.Speed = float(seen.Seconds / busy);
    seen.Allocating = float(_allocating) / float(_frames);
    // At least 1, so that a match in which nobody was seen alive doesn't divide by zero.
    seen.Moving = float(_moving / std::max(_living, 1.));
    seen.Firing = float(_firing / std::max(_living, 1.));
    const MatchDeaths::MatchStats stats = _manager->Deaths->GetMatchStats(_manager->ScenePlayer.Get());
    seen.PlayerKills = stats.Kills;
    seen.PlayerDeaths = stats.Deaths;
    if (!folder.empty()) TellScores();
    // Comes last, as the figures are written out once the program's run has returned.
    std::raise(SIGINT);  // ends the program as a person would
  }

  void TellScores() {
    std::ofstream scores(folder / "scores.csv");
    for (const Ref<PVPPlayerController>& fighter : *_manager->Fighters()) {
      if (!fighter) continue;
      const HBotHandler* bot = fighter->BotHandler.Get();
      const MatchDeaths::MatchStats stats = _manager->Deaths->GetMatchStats(fighter.Get());
      // Name, team, gun, kills, deaths. Who has no bot handler gets an empty gun.
      scores << format("{},{},{},{},{}\n", fighter->DisplayName(), _manager->GetCharacterTeam(fighter.Get()),
                       bot ? bot->DefaultEquipment.PrimaryWeaponData->Key : "", stats.Kills, stats.Deaths);
    }
  }

  void Draw() {
    engine::Window::DrawNow();
    const engine::Graphics::Counts counts = engine::Graphics::LastFrame();
    // Must stay before the next line: Draws is still 0 at the first picture, and that is how it is
    // told apart.
    if (seen.Draws) seen.Calls = std::max(seen.Calls, counts.Calls);  // the first one makes things
    seen.Draws = std::max(seen.Draws, counts.Draws);
    seen.Triangles = std::max(seen.Triangles, counts.Triangles);
  }

  void Track() {
    PVPmanager::FlagCaptureState flag;
    _manager->TryGetFlagCaptureState(flag);
    for (const Ref<PVPPlayerController>& member : *_manager->Fighters()) {
      const PVPPlayerController* fighter = member.Get();
      if (!fighter || !fighter->Controlled) continue;
      const Vec3 place = fighter->Controlled->Self()->Position();
      // The first that fits wins: one who moves and may attack is 'm'. 's' is what remains.
      const char state = !fighter->IsAlive() ? 'd' : fighter->IsMoving() ? 'm' : fighter->AttackAllowed ? 'a' : 's';
      const PVPPlayerController* target = fighter->CombatTarget.Get();
      _track << format("{},{},{},{:.2f},{:.2f},{},{:.2f},{},{}\n", _second - 1, fighter->DisplayName(),
                       _manager->GetCharacterTeam(fighter), place.x, place.z, state, flag.Progress,
                       flag.CapturingTeamIndex, target ? target->DisplayName() : "");
    }
  }

  Ref<PVPmanager> _manager;
  std::map<uint32_t, Life> _lives;
  std::ofstream _track;
  double _living = 0, _moving = 0, _firing = 0;
  bool _byBullet = false;  // the player was last hit,
  double _wholeAt = 0;     // and when he last had full health
  double _freeAt = 0;      // when he last could go somewhere, or had somebody to fight
  int _second = 1, _frames = 0, _allocating = 0;
  bool _over = false;
};

std::optional<Match> match;

void BeginFrame() {
  Callers::BeginFrame();
  frameBegan = ThreadTime();
}

void EndFrame() {
  // Asked before the watch does work of its own, so what that allocates isn't laid to the game.
  const bool allocates = Callers::EndFrame(match.has_value());
  // Null for levels of another kind, which are then left alone.
  auto* manager = dynamic_cast<PVPmanager*>(LevelManager::Current.Get());
  if (!match && manager && manager->State() == LevelManager::States::Run) match.emplace(*manager);
  if (!match) return;
  // Taken before AddFrame, so the checks and pictures there don't count as the game's time.
  busy += ThreadTime() - frameBegan;
  match->AddFrame(allocates);
}

}  // namespace

// Has to come before the game runs. An empty folder means that no tables are written.
void MatchWatch::Begin(std::filesystem::path where) {
  folder = std::move(where);
  Frame::At(Step::Input, &BeginFrame, -1000);
  Frame::At(Step::BeforeDraw, &EndFrame, 2000);
  // Each error that the game logs becomes a fault of the match.
  Log::AddHook([](const engine::LogMessage& message) {
    if (message.Level >= engine::LogLevel::Error) AddFault(message.Text);
  });
}

const MatchFigures& MatchWatch::Seen() { return seen; }

// The figures pass between processes as JSON under these names, so a field left out here wouldn't
// reach the one that judges.
void MatchFigures::Describe(Type<MatchFigures>& type) {
  type.Field("Ended", &MatchFigures::Ended);
  type.Field("Won", &MatchFigures::Won);
  type.Field("Seconds", &MatchFigures::Seconds);
  type.Field("Speed", &MatchFigures::Speed);
  type.Field("Kills", &MatchFigures::Kills);
  type.Field("PlayerKills", &MatchFigures::PlayerKills);
  type.Field("PlayerDeaths", &MatchFigures::PlayerDeaths);
  type.Field("SuddenDeaths", &MatchFigures::SuddenDeaths);
  type.Field("HardestBullet", &MatchFigures::HardestBullet);
  type.Field("FriendlyKills", &MatchFigures::FriendlyKills);
  type.Field("Moving", &MatchFigures::Moving);
  type.Field("Firing", &MatchFigures::Firing);
  type.Field("Allocating", &MatchFigures::Allocating);
  type.Field("LongestIdle", &MatchFigures::LongestIdle);
  type.Field("Draws", &MatchFigures::Draws);
  type.Field("Triangles", &MatchFigures::Triangles);
  type.Field("Calls", &MatchFigures::Calls);
  type.Field("Faults", &MatchFigures::Faults);
}
