#pragma once

#include "Common.h"

class WayPoint;

// Makes one enemy at a time, where it stands itself, and puts a rifle into his hands.
class TestEnemySpawner : public Component {
 public:
  int SelectedIndex = 0;
  std::vector<Ref<Object>> Templates;
  Ref<WayPoint> TargetPoint;  // he goes there at once; may be none

  void NextPrefab() { Step(1); }
  void PrevPrefab() { Step(-1); }
  void Spawn();  // in place of the last one

  static void Describe(Type<TestEnemySpawner>& type);

 private:
  void Step(int by);

  Ref<Object> _reference;
};
