/*
 * Follows an animator's state machine: which state plays, what behaviours hear and in what order,
 * and which faults the JSON of a controller brings up. Diary writes into one list shared by all
 * diaries, and Taken empties it, so a check sees just what came since the last one. Listener
 * collects the texts of events. Expected times count frames of 0.02 s: five of them make 0.1 s.
 */
#include "tests/engine/animation/Puppet.h"

namespace {

// Writes down what it hears, in order: "in Run 0.5", "out Run 1".
class Diary : public StateBehaviour {
 public:
  static inline std::vector<std::string> Lines;
  // Called after each line, so that a test can change the animator from inside a callback. Being
  // static, it stays set until a test clears it.
  static inline std::function<void(Animator&, const std::string&)> Then;
  std::string Name;
  bool Updates = false;

  void OnStateEnter(Animator& animator, float time) override { Write(animator, "in", time); }
  void OnStateUpdate(Animator& animator, float time) override {
    if (Updates) Write(animator, "at", time);
  }
  void OnStateExit(Animator& animator, float time) override { Write(animator, "out", time); }
  void Write(Animator& animator, const char* what, float time) {
    // Rounded to hundredths, so that sums of frame steps can be compared as text.
    Lines.push_back(format("{} {} {}", what, Name, Shortest(std::round(time * 100) / 100)));
    if (Then) Then(animator, Lines.back());
  }
  static void Describe(Type<Diary>& type) {
    type.Base<StateBehaviour>();
    type.Field("Name", &Diary::Name);
    type.Field("Updates", &Diary::Updates);
  }
};

class Listener : public Component, public ClipEventTarget {
 public:
  std::vector<std::string> Heard;
  void Call(const std::string& text) override { Heard.push_back(text); }
  static void Describe(Type<Listener>& type) { type.Implements<ClipEventTarget>(); }
};

struct States : testing::Test {
  States() {
    // Controllers name Diary in their JSON, so the type has to be known before one is read.
    Types::Add<Diary, Listener>();
    Scenes::Open("{}");
  }
  using Lines = std::vector<std::string>;
  static Lines Taken() { return std::exchange(Diary::Lines, {}); }
  static std::string Playing(Animator* animator, int layer = 0) {
    auto now = animator->CurrentState(layer), next = animator->NextState(layer);
    return next.State ? now.State->Name + ">" + next.State->Name : now.State->Name;
  }
};

TEST_F(States, FollowConditions) {
  Animator* animator = Puppet::Make(Puppet::MakeController(R"(
    "parameters": { "Armed": false, "Speed": 0.0, "Pose": { "None": -1, "Low": 0, "High": 1 }, "Jump": "trigger" },
    "layers": [ { "name": "Base",
      "go": [ { "from": ["Stand", "Low*"], "to": "Hop", "if": "Jump", "fade": 0 } ],
      "states": {
        "Stand": { "loop": true, "go": [
          { "to": "Run", "if": "Speed >= 0.5 & !Armed | Speed > 2", "fade": 0 },
          { "to": "Lowered", "if": "Pose = Low", "fade": 0 } ] },
        "Run": { "loop": true, "go": [ { "to": "Stand", "if": "Speed < 0.5", "fade": 0 } ] },
        "Lowered": { "go": [ { "to": "Stand", "if": "Pose != Low", "fade": 0 } ] },
        "Hop": { "length": 0.1, "then": "Stand", "fade": 0 } } } ])"));
  Frame::Run();
  EXPECT_EQ(Playing(animator), "Stand");
  EXPECT_EQ(animator->GetInt("Pose"), -1);

  animator->SetFloat("Speed", 0.5f);
  animator->SetBool("Armed", true);
  // 0.5 >= 0.5 holds but !Armed doesn't, and 0.5 > 2 fails as well, so Stand goes on.
  Frame::Run();
  EXPECT_EQ(Playing(animator), "Stand");
  animator->SetBool("Armed", false);
  Frame::Run();
  EXPECT_EQ(Playing(animator), "Run");
  animator->SetTrigger("Jump");  // no transition asks for it here: it stays set
  Frame::Run(5);
  EXPECT_EQ(Playing(animator), "Run");
  animator->SetFloat("Speed", 0);
  animator->SetInt("Pose", 0);
  // The first frame goes to Stand, the second on to Hop. In Stand both Jump and Pose = Low hold,
  // and the layer's own "go" wins over the state's. Taking it uses up the trigger.
  Frame::Run(2);
  EXPECT_EQ(Playing(animator), "Hop");
  EXPECT_FALSE(animator->GetBool("Jump"));
  // Hop lasts 0.1 s, or five frames. Pose is still Low, so Stand gives way to Lowered one frame
  // later.
  Frame::Run(5);
  EXPECT_EQ(Playing(animator), "Stand");
  Frame::Run();
  EXPECT_EQ(Playing(animator), "Lowered");
  animator->SetTrigger("Jump");
  animator->ResetTrigger("Jump");
  Frame::Run();
  EXPECT_EQ(Playing(animator), "Lowered");
}

TEST_F(States, TellOfEveryVisit) {
  Animator* animator = Puppet::Make(Puppet::MakeController(R"("layers": [ { "name": "Base", "states": {
    "A": { "length": 1, "behaviours": [ { "type": "Diary", "Name": "A" } ] },
    "B": { "length": 1, "behaviours": [ { "type": "Diary", "Name": "B" } ], "then": "A", "fade": 0.1 },
    "C": { "length": 1, "behaviours": [ { "type": "Diary", "Name": "C" } ] } } } ])"));
  Frame::Run();
  EXPECT_EQ(Taken(), (Lines{"in A 0"}));

  // The last argument is where B starts, as a part of its length. B is entered when the fade
  // begins, A is left when it ends, at 0.02 + 5 x 0.02 = 0.12.
  animator->CrossFade("B", 0.1f, -1, 0.5f);
  EXPECT_EQ(Playing(animator), "A>B");
  Frame::Run(5);
  EXPECT_EQ(Taken(), (Lines{"in B 0.5", "out A 0.12"}));
  EXPECT_EQ(Playing(animator), "B");

  // A fade out of a fade: what was being left is left at once.
  animator->CrossFade("C", 0.1f);
  Frame::Run();
  animator->CrossFade("A", 0.1f);
  Frame::Run(5);
  // B stood at 0.6 and got one more frame before it was left, which makes 0.62. C had one frame
  // before its own fade out and five during it.
  EXPECT_EQ(Taken(), (Lines{"in C 0", "out B 0.62", "in A 0", "out C 0.12"}));

  // Into the state that plays: left, then entered.
  animator->CrossFade("A", 0.1f);
  Frame::Run(5);
  EXPECT_EQ(Taken(), (Lines{"out A 0.1", "in A 0"}));
  // Play doesn't fade, so A is left before B is entered. From 0.99 B passes its end within the two
  // frames, and its "then" fades to A, whose entry comes before B's exit.
  animator->Play("B", 0, 0.99f);
  Frame::Run(2);
  EXPECT_EQ(Taken(), (Lines{"out A 0.1", "in B 0.99", "in A 0"}));

  // Switched off, nothing moves; on again, all goes on.
  auto* before = animator->Behaviours<Diary>()[0];
  animator->SetEnabled(false);
  Frame::Run(50);
  animator->Self()->SetActive(false);
  animator->Self()->SetActive(true);
  animator->SetEnabled(true);
  EXPECT_EQ(Taken(), Lines());
  Frame::Run(5);
  // Only the end of the fade from B to A was still to be told. B, past its length, is left at 1.
  EXPECT_EQ(Taken(), (Lines{"out B 1"}));
  EXPECT_EQ(animator->Behaviours<Diary>()[0], before);
  EXPECT_EQ(animator->Behaviours<Diary>().size(), 3u);
}

// What behaviours and listeners do while they are told must not disturb the telling.
TEST_F(States, MayBeChangedByWhoHearsOfThem) {
  Animator* animator = Puppet::Make(Puppet::MakeController(R"(
    "parameters": { "Locked": false },
    "layers": [ { "name": "Base", "states": {
      "Idle": { "loop": true },
      "Reload": { "length": 1, "behaviours": [ { "type": "Diary", "Name": "Reload" } ],
                  "then": "Idle", "go": [ { "to": "Idle", "if": "!Locked", "fade": 0 } ] },
      "Fall": { "length": 1, "behaviours": [ { "type": "Diary", "Name": "Fall" } ] } } } ])"));
  // Reload's entry sets the lock that keeps it from going on. Once that is lifted, the transition
  // wants Idle, but the exit plays Fall instead, and Fall's entry switches the animator off.
  Diary::Then = [](Animator& self, const std::string& line) {
    if (line == "in Reload 0") self.SetBool("Locked", true);
    if (line.starts_with("out Reload")) self.Play("Fall");
    if (line == "in Fall 0") self.SetEnabled(false);
  };
  Frame::Run();
  animator->CrossFade("Reload", 0);
  Frame::Run(5);
  EXPECT_EQ(Playing(animator), "Reload");  // its own entry set the lock before its transitions were asked
  animator->SetBool("Locked", false);
  Frame::Run();
  EXPECT_EQ(Playing(animator), "Fall");
  EXPECT_EQ(Taken(), (Lines{"in Reload 0", "out Reload 0.12", "in Fall 0"}));
  EXPECT_FALSE(animator->Enabled());
  // Left set, it would go on acting on the diaries of later tests.
  Diary::Then = nullptr;
}

TEST_F(States, SendTheirTexts) {
  Animator* animator = Puppet::Make(Puppet::MakeController(R"("layers": [ { "name": "Base", "states": {
    "Idle": {},
    "Walk": { "length": 1, "loop": true, "events": { "left": 0.25, "right": 0.75 } },
    "Open": { "length": 0.5, "events": { "End": 1, "Take": 0.2, "Begin": 0 } } } } ])"));
  auto* listener = animator->Self()->Add<Listener>();
  animator->Play("Open");
  // The events are listed out of order but heard by their times. Forty frames are 0.8 s, well past
  // the 0.5 s of Open.
  Frame::Run(40);
  EXPECT_EQ(listener->Heard, (Lines{"Begin", "Take", "End"}));  // once: it stays at its end

  listener->Heard.clear();
  animator->Play("Walk");
  // Ten times as fast, 0.2 s cover two rounds of Walk, so each text comes twice. One frame spans a
  // fifth of a round and mustn't skip an event on its way.
  animator->Speed = 10;
  RunFor(0.2f);
  EXPECT_EQ(listener->Heard, (Lines{"left", "right", "left", "right"}));
}

TEST_F(States, AreFoundByNameAndHash) {
  Animator* animator = Puppet::Make(Puppet::MakeController(R"("layers": [
    { "name": "Base", "states": { "Idle": {}, "Run": {} } },
    { "name": "Weapon", "states": { "None": {}, "Primary.Idle": {}, "Sidearm.Idle": {} } } ])"));
  struct Case {
    StateName Name;
    int Layer;
    int PlaysOn;
    const char* Plays;
  };
  // A layer of -1 leaves the layer open. The part after a dot is enough, and the first match wins:
  // Idle on layer 1 is Primary.Idle. The layer's name may stand in front, and a hash does in place
  // of a name.
  for (const auto& [name, layer, on, plays] : std::vector<Case>{
           {"Idle", -1, 0, "Idle"},
           {"Idle", 1, 1, "Primary.Idle"},
           {"Sidearm.Idle", -1, 1, "Sidearm.Idle"},
           {"Weapon.Sidearm.Idle", -1, 1, "Sidearm.Idle"},
           {"Weapon.Primary.Idle", 1, 1, "Primary.Idle"},
           {int(HashOf("Weapon.Sidearm.Idle")), 1, 1, "Sidearm.Idle"},
       }) {
    // Puts both layers into states that no case asks for, so a Play that does nothing can't pass.
    animator->Play("Run", 0);
    animator->Play("None", 1);
    animator->Play(name, layer);
    EXPECT_EQ(Playing(animator, on), plays) << name.Text << " on " << layer;
  }

  LogCatcher log;
  // Asked for three times, reported once. Layer 1 has no Run, there is no layer 7 and no parameter
  // IsMoving, which makes four messages.
  for (int i = 0; i < 3; ++i) animator->CrossFade("Rnu", 0.1f);
  animator->CrossFade("Run", 0.1f, 1);
  animator->CrossFade("Run", 0.1f, 7);
  animator->SetBool("IsMoving", true);
  EXPECT_EQ(log.Count("has no state \"Rnu\"; did you mean \"Run\"?"), 1);
  EXPECT_EQ(log.Messages.size(), 4u);
  EXPECT_EQ(Playing(animator), "Run");
}

TEST_F(States, FadeAsWritten) {
  Animator* animator = Puppet::Make(Puppet::MakeController(R"(
    "parameters": { "Out": false, "Hurt": "trigger", "Fast": 1.0 },
    "layers": [ { "name": "Base",
      "go": [ { "to": "Hit", "if": "Hurt", "fade": 0, "firm": true } ],
      "states": {
        "In": { "length": 2, "go": [ { "to": "Lean", "if": "Out", "fade": "25%" } ] },
        "Lean": { "length": 1, "go": [ { "to": "Back", "if": "!Out", "fade": 0.1, "start": "turned" } ] },
        "Back": { "length": 1, "then": "In", "fade": 0 },
        "Hit": { "length": 0.4, "speedBy": "Fast", "go": [
          { "to": "In", "at": 0.5, "start": 0.3, "firm": true, "fade": 0.2 } ] } } } ])"));
  animator->SetBool("Out", true);
  Frame::Run();
  // 25% is taken of In's 2 s: 0.5 s, or 25 frames, so after 20 the fade still runs.
  Frame::Run(20);
  EXPECT_EQ(Playing(animator), "In>Lean");
  Frame::Run(5);  // a quarter of two seconds
  EXPECT_EQ(Playing(animator), "Lean");
  EXPECT_NEAR(animator->CurrentState(0).Time, 0.5f, 1e-3f);
  Frame::Run(10);
  animator->SetBool("Out", false);
  Frame::Run();
  // "turned" starts Back at the mirrored place: Lean had 0.5, and eleven frames bring it to 0.72,
  // so Back begins at 0.28.
  EXPECT_NEAR(animator->NextState(0).Time, 1 - 0.72f, 1e-3f);

  // The layer's "go" breaks into the fade from Lean to Back. At a speed of 2 Hit's 0.4 s last ten
  // frames, so the transition at 0.5 comes after five.
  animator->SetTrigger("Hurt");
  animator->SetFloat("Fast", 2);
  Frame::Run();
  EXPECT_EQ(Playing(animator), "Hit");
  Frame::Run(5);
  EXPECT_EQ(Playing(animator), "Hit>In");
  EXPECT_NEAR(animator->NextState(0).Time, 0.3f, 1e-3f);
  animator->SetTrigger("Hurt");  // a firm fade isn't interrupted
  Frame::Run(9);
  EXPECT_EQ(Playing(animator), "Hit>In");
  // The firm fade takes 0.2 s, or ten frames. The trigger waits all the while and leads back to
  // Hit once the fade is over.
  Frame::Run(2);
  EXPECT_EQ(Playing(animator), "Hit");
}

TEST_F(States, WriteCurvesAndDampParameters) {
  Animator* animator = Puppet::Make(Puppet::MakeController(R"(
    "parameters": { "Foot": 1.0, "Value": 0.0 },
    "layers": [ { "name": "Base", "states": {
      "Idle": {},
      "Step": { "length": 1, "curves": { "Foot": [[0, 1], [0.5, 0], [1, 1]] } } } } ])"));
  Frame::Run();
  EXPECT_EQ(animator->GetFloat("Foot"), 1);
  animator->Play("Step", 0, 0.48f);
  Frame::Run();
  EXPECT_NEAR(animator->GetFloat("Foot"), 0, 1e-3f);
  animator->CrossFade("Idle", 0.04f);
  Frame::Run();
  // Halfway through the fade the value lies between the curve's 0 and the parameter's own 1, which
  // the curve had only covered.
  EXPECT_NEAR(animator->GetFloat("Foot"), 0.5f, 0.01f);

  // After 0.15 s of damping a hundredth of the way is left, however the time is cut: each of seven
  // steps leaves 0.52 of the rest, and 0.52 to the seventh is 0.01.
  for (int steps : {1, 7, 50}) {
    animator->SetFloat("Value", 0);
    for (int i = 0; i < steps; ++i) animator->SetFloat("Value", 10, 0.15f, 0.15f / float(steps));
    EXPECT_NEAR(animator->GetFloat("Value"), 9.9f, 0.01f) << steps;
  }
}

TEST_F(States, TakeFromAnotherWhatTheyDoNotSay) {
  Animator* animator = Puppet::Make(Puppet::MakeController(R"("layers": [ { "name": "Base", "states": {
    "Dash": { "like": "Run", "length": 0.1 },
    "Run": { "length": 5, "then": "Idle", "fade": 0, "behaviours": [{ "type": "Diary", "Name": "Run" }] },
    "Idle": {} } } ])"));
  // Dash comes first and so is the state that starts. Its own 0.1 s counts instead of Run's 5,
  // while "then", "fade" and the behaviour come from Run, hence the name in the diary.
  RunFor(0.3f);
  EXPECT_EQ(Playing(animator), "Idle");
  EXPECT_EQ(Taken(), (Lines{"in Run 0", "out Run 1"}));
}

// An author who misspells something is told the place and the nearest right name.
TEST_F(States, SayWhatIsMisspelt) {
  ModelFile model = Puppet::Model();
  // Anything but a single fault comes back as a count, so a second complaint fails the comparison
  // too. The layer's text goes in front of "states" and must end with a comma.
  auto complaint = [&](std::string layer, std::string state) {
    std::vector<std::string> found;
    Puppet::MakeController(R"("parameters": { "Armed": false, "Pose": { "Low": 0 } }, "layers": [ { "name": "Base", )" +
                               layer + R"("states": { "Idle": {}, "Run": { )" + state + " } } } ]",
                           &model, &found);
    return found.size() == 1 ? found[0] : format("{} complaints", found.size());
  };
  struct Case {
    const char* State;
    const char* Message;
  };
  for (auto [state, message] : {
           Case{R"("then": "Idel")", R"(the layer Base has no state "Idel"; did you mean "Idle"?)"},
           {R"("like": "Idel")", R"(the layer Base has no state "Idel"; did you mean "Idle"?)"},
           {R"("clip": "Wvae")", R"(the model has no clip "Wvae"; did you mean "Wave"?)"},
           {R"("lop": true)", R"(State has no field "lop"; did you mean "loop"?)"},
           {R"("speedBy": "Psoe")", R"(there is no parameter "Psoe"; did you mean "Pose"?)"},
           {R"("behaviours": [{ "type": "Dairy" }])", R"(there is no state behaviour "Dairy"; did you mean "Diary"?)"},
           {R"("behaviours": [{ "type": "Diary", "Nmae": "" }])", R"(Diary has no field "Nmae"; did you mean "Name"?)"},
           {R"("go": [{ "to": "Idle", "if": "Amred" }])", R"(there is no parameter "Amred"; did you mean "Armed"?)"},
           {R"("go": [{ "to": "Idle", "if": "Pose = Lwo" }])", R"("Lwo" is no value of Pose; did you mean "Low"?)"},
           {R"("go": [{ "to": "Idle", "if": "Pose" }])", R"(Pose is a number: compare it with one)"},
           {R"("go": [{ "to": "Idle" }])", R"(a transition needs an "if" or an "at")"},
       })
    EXPECT_EQ(complaint("", state), "test.json:1: " + std::string(message));
  EXPECT_EQ(complaint(R"("mask": ["chset"], )", ""),
            R"(test.json:1: mask: the model has no bone "chset"; did you mean "chest"?)");
  // For a pattern that fits nothing the message lists the states instead of guessing at one.
  EXPECT_EQ(complaint(R"("go": [{ "from": "Wa*", "to": "Idle", "at": 1 }], )", ""),
            R"(test.json:1: the layer Base has no state "Wa*"; there are Idle, Run)");
}

}  // namespace
