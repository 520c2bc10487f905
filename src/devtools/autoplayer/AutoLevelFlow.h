#pragma once

#include "devtools/autoplayer/AutoPlayerConfigSO.h"
#include "devtools/autoplayer/AutoPlayerTarget.h"

class PlayerHumanoid;

struct AutoLevelContext {
  AutoPlayerInput Input;
  Ref<PlayerHumanoid> Player;
  Ref<AutoPlayerConfigSO> Config;
};

// How the automatic test player wins one level, from its start to the claim of its pay. It waits without end for a
// level that can't be won so.
class IAutoLevelFlow {
 public:
  virtual ~IAutoLevelFlow() = default;
  virtual Routine Run(AutoLevelContext context) = 0;
};

// Some levels have a flow of their own; every other name gets the classic one.
std::unique_ptr<IAutoLevelFlow> CreateAutoLevelFlow(std::string_view sceneName);

// The steps that the flows share.
class AutoLevelFlowBase : public IAutoLevelFlow {
 public:
  Routine Run(AutoLevelContext context) override;

 protected:
  virtual Routine Execute() = 0;

  void SetInputAim(bool pressed);  // keeps the finger on the screen, or off it
  Routine WaitTarget(std::string_view id);
  Routine WaitTargetRemove(std::string_view id);
  // One decision about the trigger. Waiting for a throw to get ready, it lets go when the target appears.
  Routine CombatFlowIE(Ref<PlayerHumanoid> player, std::string_view stopTarget);
  Routine GameRewardFlow();  // answers an offer, if there is one
  Routine EndFlowIE();       // claims the pay and leaves
  Routine FightToTheEnd();   // offers included

  AutoLevelContext _context;
  bool _inputAimPressed = false;
};

class AutoLevelFlow_Classic : public AutoLevelFlowBase {
 protected:
  Routine Execute() override;
};

// Lets himself be taught to throw.
class AutoLevelFlow_1_Tutorial : public AutoLevelFlowBase {
 protected:
  Routine Execute() override;

 private:
  Routine TakeGrenade();
};

// Takes the shotgun when he is told to.
class AutoLevelFlow_4_Desert : public AutoLevelFlowBase {
 protected:
  Routine Execute() override;
};
