#pragma once

#include "Common.h"

class BotBase;
class Shelter;
struct DamageData;
struct Figures;

// What the raiders of one play do with their lives.
class Raiders {
 public:
  Raiders();
  ~Raiders();
  Raiders(const Raiders&) = delete;
  Raiders& operator=(const Raiders&) = delete;

  bool AddFrame();  // whether any is about
  void AddTo(Figures& figures) const;

 private:
  struct Raider {
    Ref<BotBase> Bot;
    Ref<Object> Stop;  // none: he stands outside of all
    std::string Post;  // who leaves a cover on a train no longer stands below it
    bool Duels;        // who is on his rounds, taken from behind or far away behind a scope has no chance to fire
    bool WasThere, HasFired = false, HasMoved = false, DiedInBlast = false;
    bool Silent = false;      // died before he had fired
    Ref<Shelter> Cover = {};  // the last one that he had
  };

  void OnDead(const DamageData& damage);

  std::vector<Raider> _all;
  std::vector<std::string> _inTheOpen;
  int _dead = 0, _silent = 0, _inHead = 0;
  int _listener;
};
