/*
 * Checks how the service locator binds, finds and forgets services, and how it runs installers.
 * Small local types stand for services: they are bound under a type as the key and then asked for
 * by that key or by a base of theirs. The installer tests record each run as a digit in one shared
 * string, which shows both the order and any repeated run. That string and Robot's counter are
 * static and never reset here, so the tests that read them need to start with fresh values.
 */
#include <gtest/gtest.h>

#include "sdk/kernel/ServiceInstaller.h"
#include "tests/World.h"

namespace {

struct Talks {
  virtual ~Talks() = default;
  virtual std::string Talk() = 0;
};
struct Walks {
  virtual ~Walks() = default;
  int Steps = 7;
};
// Talks is the second base, so a pointer to it differs from the Robot's own address. A locator
// that reused the plain address for a base would call the wrong functions.
struct Robot : Walks, Talks, IResolvable {
  static inline int Made = 0;
  Robot() { ++Made; }
  std::string Talk() override { return _battery ? "charged" : "empty"; }
  // The battery counts as charged when an int is bound in the resolving locator. This makes the
  // order visible: dependencies are filled in before the service is handed out.
  void ResolveDependencies(ServiceLocator& locator) override { _battery = locator.Resolve<int>() != nullptr; }
  bool _battery = false;
};
struct Parrot : Talks {
  std::string Talk() override { return "hello"; }
};
struct Lamp : Component, Talks {
  std::string Talk() override { return "on"; }
  // Declares the interface to the engine's type registry, next to the C++ base class.
  static void Describe(Type<Lamp>& type) { type.Implements<Talks>(); }
};

TEST(ServiceLocator, GivesWhatWasBoundUnderAKey) {
  ServiceLocator locator;
  EXPECT_EQ(locator.Resolve<Talks>(), nullptr);
  int charge = 1;
  locator.Bind(&charge);
  // Binding a key without arguments returns the same binding each time, so it can be reconfigured
  // later.
  EXPECT_EQ(&locator.Bind<Talks>(), &locator.Bind<Talks>());
  locator.Bind<Talks>().AsSingleton<Robot>();
  EXPECT_EQ(Robot::Made, 0) << "not before it is wanted";
  EXPECT_EQ(locator.Resolve<Talks>()->Talk(), "charged");
  EXPECT_EQ(locator.Resolve<Talks>(), locator.Resolve<Talks>());
  {
    LogCatcher log;
    // The second registration is refused with a message; the count stays at 1 because the first
    // Robot is kept.
    locator.Bind<Talks>().AsSingleton<Robot>();
    EXPECT_TRUE(log.Has("Singleton already registered for Talks"));
    EXPECT_EQ(Robot::Made, 1);
    // A key that is bound but was never told how to resolve gives null and a message.
    locator.Bind<float>();
    EXPECT_EQ(locator.Resolve<float>(), nullptr);
    EXPECT_TRUE(log.Has("[ServiceLocator] No resolve strategy was presented for float"));
  }
  // A transient takes the singleton's place, and each Resolve now makes a new object.
  locator.Bind<Talks>().AsTransient<Parrot>();
  EXPECT_NE(locator.Resolve<Talks>(), locator.Resolve<Talks>());
  // The result says whether there was a binding to remove.
  EXPECT_TRUE(locator.UnBind<Talks>());
  EXPECT_FALSE(locator.UnBind<Talks>());
}

// A key below the wanted type counts too, wherever the type stands among its bases, and nothing else is made on the
// way.
TEST(ServiceLocator, FindsAllThatCanStandInForAType) {
  ServiceLocator locator;
  Parrot parrot;
  locator.Bind<Robot>().AsSingleton<Robot>();
  locator.Bind(&parrot);
  // The same robot now stands under Robot and Walks. ResolveAll compares objects, not keys, and so
  // returns it once.
  locator.Bind<Walks>().FromInstance(locator.Resolve<Robot>());
  EXPECT_EQ(locator.ResolveAll<Walks>().size(), 1u) << "one robot under two keys";
  locator.Bind<std::string>().AsSingleton<std::string>();
  std::vector<Talks*> all = locator.ResolveAll<Talks>();
  ASSERT_EQ(all.size(), 2u);
  // The order is that of binding: the robot, "empty" since no int is bound here, then the parrot.
  EXPECT_EQ(all[0]->Talk() + all[1]->Talk(), "emptyhello");
  EXPECT_EQ(locator.ResolveInterface<Walks>()->Steps, 7);
  // Talks has no binding yet, so ResolveMany falls back to everything that can stand in for it.
  EXPECT_EQ(locator.ResolveMany<Talks>(), all);

  Parrot second;
  // Once the key has instances of its own, only those are returned, in the order they were added
  // and without the repeated one.
  locator.Bind<Talks>().AddInstance(&second).AddInstance(&parrot).AddInstance(&second);
  EXPECT_EQ(locator.ResolveMany<Talks>(), (std::vector<Talks*>{&second, &parrot}));
  LogCatcher log;
  EXPECT_EQ(locator.Resolve<Talks>(), nullptr);
  EXPECT_TRUE(log.Has("No option to resolve single instance for Talks MultipleInstancesResolveStrategy"));
  // A key already bound as a singleton can't also collect instances.
  EXPECT_THROW(locator.Bind<Robot>().AddInstance(std::make_shared<Robot>()), std::logic_error);
}

TEST(ServiceLocator, ForgetsAComponentThatHasEnded) {
  Types::Add<Lamp>();
  Scenes::Open("{}");
  ServiceLocator locator;
  Object* object = Object::Create("Lamp");
  locator.Bind<Talks>(object->Add<Lamp>());
  EXPECT_EQ(locator.Resolve<Talks>()->Talk(), "on");
  Object::DestroyNow(object);
  // The locator holds a plain pointer to a component it doesn't own, so it has to notice the end
  // and give null.
  EXPECT_EQ(locator.Resolve<Talks>(), nullptr);
}

TEST(ServiceLocator, TellsOnceWhenAKeyIsBound) {
  ServiceLocator locator;
  Parrot parrot;
  locator.Bind<Talks>(&parrot);
  std::string heard;
  // The callback is dropped after its first call: the robot's "empty" is heard, the parrot bound
  // next is not.
  locator.SubscribeToBind<Talks>([&](BindInfo<Talks>& binding) { heard += binding.Resolve()->Talk(); });
  EXPECT_EQ(heard, "") << "it was bound before";
  Robot robot;
  locator.Bind<Talks>(&robot);
  locator.Bind<Talks>(&parrot);
  EXPECT_EQ(heard, "empty");
}

// --- installers ---
std::string installed;

// The number makes each installer a type of its own, which matters because the locator tells
// installers apart by type.
template <int Number>
struct Installer : AbstractServiceInstaller {
  explicit Installer(InstallerPriority priority) : _priority(priority) {}
  InstallerPriority Priority() const override { return _priority; }
  void Install() override {
    installed += std::to_string(Number);
    if (Number == 3) throw std::runtime_error("The third one fails");
  }
  InstallerPriority _priority;
};

TEST(ServiceLocator, InstallsByPriorityAndGoesOnAfterAFailure) {
  ServiceLocator locator;
  LogCatcher log;
  locator.AddInstaller(std::make_unique<Installer<1>>(InstallerPriority::Default));
  locator.AddInstaller(std::make_unique<Installer<2>>(InstallerPriority::Module));
  locator.AddInstaller(std::make_unique<Installer<3>>(InstallerPriority::Module));
  locator.AddInstaller(std::make_unique<Installer<4>>(InstallerPriority::AnalyticsService));
  EXPECT_EQ(installed, "");
  locator.AddInstaller(std::make_unique<Installer<5>>(InstallerPriority::Instant));
  EXPECT_EQ(installed, "5");
  // Refused although its priority differs, since an Installer<2> is already waiting.
  locator.AddInstaller(std::make_unique<Installer<2>>(InstallerPriority::Instant));
  locator.AddInstaller(nullptr);
  EXPECT_TRUE(log.Has("Installer already added: Installer") && log.Has("Installer cannot be null."));
  locator.ProcessInstallers();
  locator.ProcessInstallers();
  // 5 ran as soon as it was added. Then come 2 and 3 of the same priority in the order added, 4,
  // and last 1. The failure of 3 doesn't stop the rest, and the second ProcessInstallers runs
  // nothing again.
  EXPECT_EQ(installed, "52341");
  EXPECT_TRUE(log.Has("The third one fails"));
}

TEST(ServiceLocator, ARemovedInstallerOutlivesThoseWhoPointToIt) {
  // Static because a local class can't use the ordinary local variables of its function.
  static bool ended = false;
  struct Mortal : Installer<1> {
    using Installer::Installer;
    ~Mortal() override { ended = true; }
  };
  ServiceLocator locator;
  locator.AddInstaller(std::make_unique<Mortal>(InstallerPriority::Instant));
  locator.RemoveInstaller<Mortal>();
  EXPECT_FALSE(ended);
  locator.AddInstaller(std::make_unique<Mortal>(InstallerPriority::Instant));  // it is forgotten all the same
  EXPECT_EQ(installed, "11");
}

}  // namespace
