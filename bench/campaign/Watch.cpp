/*
 * Times and judges each play of a level while the program runs. BeginFrame and EndFrame enclose a
 * frame's work; the second hands the measured time to the current Play, closes that play once a
 * result screen shows, and opens a new one when another level is running. A Play follows the
 * player from stop to stop, checks camera, aim and enemy posts, and saves pictures if a folder was
 * given. All results gather in the one global `seen`, which is not reset between plays, so some
 * figures are sums and others belong to the last play.
 */
#include "bench/campaign/Watch.h"

#include <malloc.h>
#include <sys/inotify.h>
#include <unistd.h>

#include <ctime>
#include <map>
#include <set>

#include "bench/Bench.h"
#include "bench/Callers.h"
#include "bench/campaign/Raiders.h"
#include "characters/combat/HumanoidCombatController.h"
#include "characters/damage/IDamageable.h"
#include "characters/humanoid/Humanoid.h"
#include "characters/targets/AttackTargets.h"
#include "core/startup/AppContext.h"
#include "enemies/kit/EnemyPost.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/render/Graphics.h"
#include "engine/render/Window.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Frame.h"
#include "menus/results/ResultScreen.h"
#include "missions/cutpoints/CutPoint.h"
#include "missions/level/LevelManager.h"
#include "missions/level/LevelResult.h"
#include "missions/scope/ScopePointController.h"
#include "player/character/PlayerHumanoid.h"
#include "player/character/PlayerTargetSelector.h"
#include "world/explosives/BlastView.h"
#include "world/modules/Module.h"

namespace fs = std::filesystem;
using Brakkel::LevelGenerator::Module;
using engine::Frame;
using engine::Screen;
using engine::Step;

namespace {

constexpr float LeastHeight = 0.11f;  // of a man, as a part of the screen's

// CPU time of the calling thread, so waiting and the work of other threads don't count. Only the
// difference of two readings on the same thread means anything.
double ThreadTime() {
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

// He is on the screen, and nothing solid before where one aims; what breaks is no hindrance.
bool CanBeHit(const AttackTarget& enemy) {
  const engine::Camera& camera = *engine::Camera::Main();
  const Vec3 eye = camera.Self()->Position(), way = enemy.AimTransform()->Position() - eye,
             seen = camera.WorldToScreen(eye + way);
  // These layers are inverted in the ray's mask below, so that the player's own body and gear
  // don't block his view.
  const LayerMask own{engine::Layers::Mask({"IgnoreRaycast", "Player", "Equip"})};
  engine::RayHit hit;
  // A point behind the camera can still project into the rectangle, hence the test of z. The ray
  // ends at the aim point, so nothing beyond it counts, and a first hit on something damageable,
  // the enemy himself included, leaves the way free.
  return seen.z > 0 && Rect{0, 0, float(Screen::Width()), float(Screen::Height())}.Contains({seen.x, seen.y}) &&
         (!engine::Physics::Raycast(eye, way.Normalized(), hit, way.Length(), {~own.Bits}, engine::Triggers::Ignore) ||
          hit.Self()->GetInParents<IDamageable>());
}

// The files of content/ that are opened while it lives, by whichever library.
class OpenedFiles {
 public:
  // Non-blocking, because AddTo reads until nothing is left and would otherwise hang there. A
  // watch covers one directory only, so each subdirectory gets its own.
  OpenedFiles() : _notices(inotify_init1(IN_NONBLOCK)) {
    for (const auto& entry : fs::recursive_directory_iterator(engine::Assets::Root()))
      if (entry.is_directory()) inotify_add_watch(_notices, entry.path().c_str(), IN_OPEN);
  }
  ~OpenedFiles() { close(_notices); }

  // Reading empties the queue, so a second call would yield only what was opened since.
  void AddTo(std::vector<std::string>& names) const {
    // The notices are read in place through a cast, so the buffer needs their alignment.
    alignas(inotify_event) char buffer[4096];
    for (ssize_t size; (size = read(_notices, buffer, sizeof buffer)) > 0;)
      for (const char* at = buffer; at < buffer + size;) {
        const auto* notice = reinterpret_cast<const inotify_event*>(at);
        // Names come without their directory, so files of the same name in two folders are listed
        // once.
        if (notice->len && !(notice->mask & IN_ISDIR)) AddOnce(names, notice->name);
        // Notices vary in length: the name that follows the fixed part takes `len` bytes, padding
        // included.
        at += sizeof(inotify_event) + notice->len;
      }
  }

 private:
  int _notices;
};

Figures seen;
fs::path pictures;
bool film = false;

// One play, from the level's start to its result screen.
class Play {
 public:
  explicit Play(LevelManager& level) : _level(&level), _stops(Scenes::FindAll<Module>()) {
    // Entries that exist keep their sums, so plays of the same level add up by index. There is at
    // least one entry, so that index 0 is valid even without stops.
    seen.ByStop.resize(std::max<size_t>(_stops.size(), 1));
    for (size_t i = 0; i < _stops.size(); ++i) seen.ByStop[i].Name = _stops[i]->Self()->Name;
  }

  // Takes the thread's seconds for one frame. A level that has been destroyed ends the play just
  // as a visible result screen does.
  bool AddFrame(double time, bool allocates) {  // false when it is over
    if (!_level) return false;
    _times.push_back(float(time * 1000));
    seen.Allocations += allocates;
    if (_level->State() == LevelManager::States::Run) Look();
    if (!pictures.empty()) CatchMoments();
    return std::ranges::none_of(_results, [](const ResultScreen* screen) { return screen->Self()->Active(); });
  }

  // Closes the books, once for each play: the frame times are moved out at the end. If the level
  // is already gone there is no result, and no win is counted.
  void End() {
    const LevelResult* result = _level ? _level->LastResult() : nullptr;
    seen.Wins += result && result->Context.IsWon;
    seen.AllSeconds += seen.Seconds;
    _raiders.AddTo(seen);
    malloc_trim(0);  // what is kept for later isn't used
    seen.Memory.push_back(engine::Device::UsedMemoryMb());
    _opened.AddTo(seen.FilesRead);
    for (const auto& [post, place] : _places)
      if (!place.InView && place.Stood) AddOnce(seen.Faults, post + " stands off the screen, or too far away");
    seen.Frames = std::move(_times);
  }

 private:
  void Look() {
    const Humanoid& player = *_level->PlayerActor();
    seen.Seconds = float(Clock::Real() - _start);
    seen.MaxHealth = player.Health()->MaxHealth();
    const float health = player.Health()->Health() / seen.MaxHealth;
    seen.LowestHealth = std::min(seen.LowestHealth, health);
    while (_stop + 1 < _stops.size() && _stops[_stop]->IsCompleted()) ++_stop;
    // Only drops count. Health starts at 0, so the first frame gives 0 - 1, clamped to 0, and
    // healing is clamped likewise; a fall from 0.8 to 0.65 adds 0.15.
    const float lost = std::max(std::exchange(_health, health) - health, 0.f),
                fought = _raiders.AddFrame() ? Clock::RealStep() : 0;
    seen.HealthLost += lost, seen.ByStop[_stop].HealthLost += lost;
    seen.Fighting += fought, seen.ByStop[_stop].Fighting += fought;
    CheckCamera(player);
    // Moves along with the clock until he is at his stop and ready, so it marks the start of the
    // present readiness. CheckAim and the check of places below rely on it being up to date.
    if (!IsThere() || !player.CombatController->IsCombatReady()) _readySince = Clock::Real();
    CheckAim(*player.Self()->Get<PlayerHumanoid>());
    // With a life of 0 a film frame becomes the stop's picture only if the stop has none yet.
    if (film && !pictures.empty() && ++_frame % 5 == 0) Draw(format("film-{:05}.png", _frame), 0, _stop);
    // The rest runs about once a second: `_second` starts at 1, so the first pass comes at 1 s and
    // writes second-001.png.
    if (seen.Seconds < float(_second)) return;
    ++_second;
    if (Clock::Real() > _readySince + 1 && !Scope())  // the camera has come to rest
      for (const EnemyPost* post : Scenes::FindAll<EnemyPost>())
        if (post->Self()->IsBelow(_stops[_stop]->Self()) && !post->IsComplete()) CheckPlace(*post->Self());
    if (!pictures.empty()) Draw(format("second-{:03}.png", _second - 1), Life(), _stop);
  }

  // What a picture a second would miss: a blast at its largest, and the middle of what plays by itself.
  void CatchMoments() {
    const float now = float(Clock::Game() - _gameStart);
    const bool plays = IsThere() && _stops[_stop]->Self()->Get<CutPoint>();
    const bool closes = _stop + 1 == _stops.size();  // with an offer, which comes before the doing
    // The exchange happens only while a cut point plays, so each one is noted once, on arrival.
    // The initial SIZE_MAX equals no stop.
    if (plays && std::exchange(_playedAt, _stop) != _stop)
      _moments.push_back({now + (closes ? 5.5f : 0.85f), 1, _stop});
    // `_stop` moves on as soon as a stop is completed, so a blast seen on the way to the next one
    // belongs to the stop just left.
    const size_t seenFrom = IsThere() || !_stop ? _stop : _stop - 1;
    // Every blast is noted once, by its id. The first gets a life of 5, the second 6, so a later
    // blast outranks an earlier one at the same stop.
    for (const BlastView* blast : Scenes::FindAll<BlastView>())
      if (_blasts.insert(blast->Id()).second) _moments.push_back({now + 0.18f, 4 + int(_blasts.size()), seenFrom});
    // The predicate also draws: a moment that is due is saved and then dropped from the list.
    std::erase_if(_moments, [&](const Moment& moment) {
      if (now >= moment.At) Draw(format("moment-{:05.1f}.png", moment.At), moment.Life, moment.Stop);
      return now >= moment.At;
    });
  }

  bool IsThere() const {
    return !_stops.empty() &&
           Distance(_level->PlayerActor()->Self()->Position(), _stops[_stop]->Self()->Position()) < 1;
  }

  // A scope turns to its enemies: that they can be seen and hit shows in the win.
  const ScopePointController* Scope() const { return _stops[_stop]->Self()->Get<ScopePointController>(); }

  // Scores how much a picture shows, for Draw to compare. Behind a ready scope it is ten for each
  // living soldier within 2 degrees of the camera's axis, so two in line give 20.
  int Life() const {
    if (IsThere() && Scope() && Scope()->ReadyToShoot() && Scope()->CanHandleInput())
      return 10 * int(std::ranges::count_if(Scenes::FindAll<Humanoid>(), [](const Humanoid* soldier) {
               const Vec3 ahead =
                   engine::Camera::Main()->Self()->ToLocal(soldier->SelfAttackTarget->AimTransform()->Position());
               return soldier->IsAlive() && Angle(ahead, Vec3::Forward) < 2;
             }));
    // Nothing to see on the way or before he is ready. Cut points get their score from
    // CatchMoments instead.
    if (!IsThere() || !_level->PlayerActor()->CombatController->IsCombatReady() ||
        _stops[_stop]->Self()->Get<CutPoint>())
      return 0;
    int life = 0;
    // Each living soldier adds 0 to 2: three who are ready, one of whom can shoot, make 4.
    for (const Humanoid* soldier : Scenes::FindAll<Humanoid>())
      if (soldier->IsAlive())
        life += soldier->CombatController->IsCombatReady() + soldier->CombatController->CanShoot();
    return life;
  }

  // Scenery that stands in the camera's way pushes it towards him, until his helmet fills the screen.
  void CheckCamera(const Humanoid& player) {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera || camera->Fov < 40) return;  // a scope, or a close shot
    // Measured to a point 1.6 m above his position, about the height of his head.
    const float distance = Distance(camera->Self()->Position(), player.Self()->Position() + Vec3{0, 1.6f, 0});
    if (distance < seen.NearestCamera) seen.NearestCamera = distance, seen.NearestAt = seen.Seconds;
  }

  void CheckAim(const PlayerHumanoid& player) {
    const AttackTarget* target = player.TargetSelector()->SelectedTarget.Get();
    Ref<AttackTarget> another;
    // The cheap tests come first; the rays are cast only for an active target, and for others only
    // if that one can't be hit.
    const bool astray =
        _readySince < Clock::Real() && !Scope() && target && target->IsActive() && !CanBeHit(*target) &&
        AttackTargets::TryGetFirst(another, target, [&player](const AttackTarget* each) {
          const auto* selectable = each->Get<SelectableAttackTarget>();
          return selectable && selectable->AutoAiming && player.Faction().IsEnemy(each->Tag) && CanBeHit(*each);
        });
    // Restarted in every frame that isn't astray, so only an unbroken stretch counts: hidden from
    // 20 to 21.5 s gives 1.5.
    if (!astray) _astraySince = Clock::Game();
    const auto seconds = float(Clock::Game() - _astraySince);
    if (seconds > seen.AimedAstray) seen.AimedAstray = seconds, seen.AstrayAt = _stops[_stop]->Self()->Name;
  }

  // Once is enough: a blast may shake him out of the picture for a moment.
  void CheckPlace(const Object& post) {
    const engine::Camera& camera = *engine::Camera::Main();
    const Vec3 feet = camera.WorldToScreen(post.Position()),
               head = camera.WorldToScreen(post.Position() + Vec3{0, 1.8f, 0});
    const Rect screen{0, 0, float(Screen::Width()), float(Screen::Height())};
    Place& place = _places[post.Path()];
    // The first look compares with NAN, which is never less than 0.1, so a post counts as standing
    // only from the second look on, if it moved less than 10 cm in between.
    place.Stood |= Distance(std::exchange(place.At, post.Position()), post.Position()) < 0.1f;
    // Feet and head must both be on the screen, and far enough apart: on one 960 pixels high, at
    // least 105.6.
    place.InView |= feet.z > 0 && screen.Contains({feet.x, feet.y}) && screen.Contains({head.x, head.y}) &&
                    head.y - feet.y >= LeastHeight * float(Screen::Height());
  }

  // The drawing figures are taken only here, after a picture was saved; without a folder they keep
  // their initial values.
  void Draw(const std::string& name, int life, size_t stop) {
    const fs::path latest = pictures / name;
    if (!engine::Window::SavePicture(latest)) return;
    const int draws = engine::Graphics::LastFrame().Draws;
    if (draws > seen.Draws) seen.Draws = draws, seen.MostDrawnAt = seen.Seconds;
    seen.Compiled += engine::Graphics::LastFrame().Compiled;
    seen.Triangles = std::max(seen.Triangles, engine::Graphics::LastFrame().Triangles);
    if (_second > 2)
      seen.Calls = std::max(seen.Calls, engine::Graphics::LastFrame().Calls);  // the first ones make things
    // `contains` has to come first, since the index operator would insert a 0 and a first picture
    // of life 0 would be refused. Equal scores keep the older picture: of 4, 4 and 6, the first
    // and third are copied.
    if (_liveliest.contains(stop) && life <= _liveliest[stop]) return;
    _liveliest[stop] = life;
    // Without the option the copy would throw as soon as a livelier picture, or a later play,
    // meets an existing file.
    fs::copy_file(latest, pictures / format("{}.png", stop), fs::copy_options::overwrite_existing);
  }

  Ref<LevelManager> _level;
  std::vector<Module*> _stops;
  std::vector<ResultScreen*> _results = Scenes::FindAll<ResultScreen>(true);
  OpenedFiles _opened;
  Raiders _raiders;
  std::vector<float> _times;
  float _health = 0;
  struct Place {
    Vec3 At{NAN, 0, 0};  // a second ago
    bool Stood = false;  // for a second: until then his train may still be coming
    bool InView = false;
  };
  std::map<std::string, Place> _places;  // by the enemies' paths
  // The first two are on the real clock, the others on the game's; don't mix them. Each pair is
  // initialised from its first member, so the order of declaration matters.
  double _start = Clock::Real(), _readySince = _start, _gameStart = Clock::Game(), _astraySince = _gameStart;
  struct Moment {
    float At;
    int Life;
    size_t Stop;
  };
  std::vector<Moment> _moments;
  std::set<uint32_t> _blasts;
  size_t _stop = 0, _playedAt = SIZE_MAX;
  int _second = 1, _frame = 0;
  std::map<size_t, int> _liveliest;  // by stop
};

std::optional<Play> play;
// Stays set after the play has ended, so that the same level isn't begun a second time behind its
// result screen.
Ref<LevelManager> watched;
bool isNewScene = false;

struct {
  double Thread = 0, Wall = 0;
} atStart;

void BeginFrame() {
  // A loading screen shows each of its frames for a sixtieth of a second at least.
  const bool ready = AppContext::Instance && AppContext::Instance->IsInitialized();
  // `atStart` still holds the previous frame's start here, so this adds that whole frame, and must
  // precede the new stamp below. One of 5 ms counts as 16.7 ms. It stops with the first level
  // watched.
  if (ready && seen.Memory.empty() && !watched) seen.Loading += float(std::max(Now() - atStart.Wall, 1 / 60.0));
  Callers::BeginFrame();
  atStart = {ThreadTime(), Now()};
}

// Reads the clock before anything else, so that the work of watching stays out of the frame's
// time. A play begun at the bottom gets its first frame next time round.
void EndFrame() {
  const double time = ThreadTime() - atStart.Thread;
  const bool allocates = Callers::EndFrame(play.has_value());
  if (play && !play->AddFrame(time, allocates)) {
    play->End();
    play.reset();
  }
  // The exchange stands first so that the flag is cleared even when no pictures are wanted.
  if (std::exchange(isNewScene, false) && !pictures.empty()) engine::Window::DrawNow();  // that is part of its loading
  LevelManager* level = LevelManager::Current.Get();
  if (!level || level == watched.Get() || level->State() != LevelManager::States::Run) return;
  watched = level;
  play.emplace(*level);
}

}  // namespace

// Keeps the order of first arrival. The search is linear, which suits short lists.
void AddOnce(std::vector<std::string>& texts, std::string text) {
  if (std::ranges::find(texts, text) == texts.end()) texts.push_back(std::move(text));
}

void Watch::Begin(fs::path folder, bool films) {
  pictures = std::move(folder);
  film = films;
  Frame::At(Step::Input, &BeginFrame, -1000);
  Frame::At(Step::BeforeDraw, &EndFrame, 2000);  // behind the building of canvases
  // Only raises a flag; the picture is drawn later, in EndFrame.
  Scenes::Loaded.Add(nullptr, [](engine::Scene*) { isNewScene = true; });
  Log::AddHook([](const engine::LogMessage& message) {
    if (message.Level >= engine::LogLevel::Error) AddOnce(seen.Faults, message.Text);
  });
}

// The live figures, not a copy: they change as long as plays go on, and those set in Play::End lag
// until a play is over.
const Figures& Watch::Seen() { return seen; }

void StopFigures::Describe(Type<StopFigures>& type) {
  type.Field("Name", &StopFigures::Name);
  type.Field("Fighting", &StopFigures::Fighting);
  type.Field("HealthLost", &StopFigures::HealthLost);
  type.Field("Blasted", &StopFigures::Blasted);
  type.Field("Moved", &StopFigures::Moved);
  type.Field("Silent", &StopFigures::Silent);
}

// A new field of Figures must be added here by hand to be part of the type's description.
void Figures::Describe(Type<Figures>& type) {
  type.Field("Wins", &Figures::Wins);
  type.Field("Seconds", &Figures::Seconds);
  type.Field("LowestHealth", &Figures::LowestHealth);
  type.Field("MaxHealth", &Figures::MaxHealth);
  type.Field("AllSeconds", &Figures::AllSeconds);
  type.Field("HealthLost", &Figures::HealthLost);
  type.Field("Fighting", &Figures::Fighting);
  type.Field("ByStop", &Figures::ByStop);
  type.Field("Dead", &Figures::Dead);
  type.Field("Silent", &Figures::Silent);
  type.Field("InHead", &Figures::InHead);
  type.Field("Stops", &Figures::Stops);
  type.Field("LivelyStops", &Figures::LivelyStops);
  type.Field("InTheOpen", &Figures::InTheOpen);
  type.Field("AimedAstray", &Figures::AimedAstray);
  type.Field("AstrayAt", &Figures::AstrayAt);
  type.Field("NearestCamera", &Figures::NearestCamera);
  type.Field("NearestAt", &Figures::NearestAt);
  type.Field("Frames", &Figures::Frames);
  type.Field("Allocations", &Figures::Allocations);
  type.Field("Draws", &Figures::Draws);
  type.Field("MostDrawnAt", &Figures::MostDrawnAt);
  type.Field("Compiled", &Figures::Compiled);
  type.Field("Triangles", &Figures::Triangles);
  type.Field("Calls", &Figures::Calls);
  type.Field("Loading", &Figures::Loading);
  type.Field("Memory", &Figures::Memory);
  type.Field("FilesRead", &Figures::FilesRead);
  type.Field("Faults", &Figures::Faults);
}
