#pragma once

#include <algorithm>
#include <chrono>

// What a speed is measured with. Every figure but the start-up's is a ratio inside one run or a multiple of real time,
// so that it means the same on every machine. A new one is a function here and a row in the table of Main.cpp.

inline double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

template <class Work>
double TimeOf(Work&& work) {
  double start = Now();
  work();
  return Now() - start;
}

// How many times as long the work takes as the yardstick. They run by turns, and the best run of each counts: what else
// the machine is doing hardly matters. Each returns the seconds that it took.
template <class Work, class Yardstick>
double Ratio(Work&& work, Yardstick&& yardstick, double seconds = 1) {
  double best = 1e9, bestYardstick = 1e9;
  int turns = 0;
  for (double end = Now() + seconds; turns < 5 || Now() < end; ++turns) {
    best = std::min<double>(best, work());
    bestYardstick = std::min<double>(bestYardstick, yardstick());
  }
  return best / bestYardstick;
}

long Allocations();                            // calls of operator new since the program's start
void SetAllocationListener(void (*called)());  // in each of them, on its thread; it must not call operator new

double FrameOfComponents();
double FrameOfRoutines();
double LoadingAScene();
double RayCasts();
double SoldiersAnimated();
double SoldiersFighting();
double AllocationsAFrame();
double MatchOfEight();
double MatchOfTwenty();
double ShareOfPostEffects();
double LowestQuality();
double OpeningAPage();
double StartingUp();
