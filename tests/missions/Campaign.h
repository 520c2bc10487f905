/*
 * Builds a small campaign in memory for mission tests. Make creates assets through the type
 * registry and fills them from JSON; the constructor links them into locations, missions and
 * levels and hands them to LocationsService with the storage. Win then writes progress that the
 * service can read.
 */
#pragma once

#include "core/save/PlayerPrefsDataStorage.h"
#include "missions/campaign/MissionContext.h"
#include "tests/World.h"

template <class T>
T* Make(std::string_view json) {
  auto* asset = static_cast<T*>(Types::Of<T>().Make());
  FromJson(json, *asset);
  return asset;
}

// Three locations: the first with a side mission of two levels and a main one of three, the second closed for good.
struct Campaign {
  Campaign() {
    auto level = [](std::string_view scene) { return Make<LevelInfoSO>(format(R"({{"SceneName":"{}"}})", scene)); };
    Side->Levels = {level("Side1"), level("Side2")};
    Main->Levels = {level("Main1"), level("Main2"), level("Main3")};
    // The null entry between the two missions makes code that walks the list cope with a gap.
    First->Missions = {{Side}, {nullptr}, {Main}};
    Last->Missions = {{Make<MissionSO>(R"({"Key":"M_last"})")}};
    Data->Items = {{First}, {Closed}, {Last}};
    // The lists are filled and the storage loaded before the service receives both.
    Storage.Load();
    LocationsService::Init(Data, &Storage);
  }
  // Sets the number of levels won rather than adding to it. The record always goes under L1, so
  // the mission should be Side or Main.
  void Win(MissionSO* mission, int levels) {
    Storage.Edit([&](AppData& data) {
      auto& progress = LocationsService::FindOrAdd(
          LocationsService::FindOrAdd(data.LocationsProgress->Locations, "L1").Missions, mission->Key);
      progress.LevelCounter = levels;
      LocationsService::NormalizeMission(progress, *mission);
    });
  }

  AppDataStorage Storage{std::make_unique<PlayerPrefsDataStorage<AppData>>("user_data")};
  LocationsDataSO* Data = Make<LocationsDataSO>("{}");
  LocationSO *First = Make<LocationSO>(R"({"Key":"L1"})"),
             *Closed = Make<LocationSO>(R"({"Key":"L2","AlwaysLocked":true})"),
             *Last = Make<LocationSO>(R"({"Key":"L3"})");
  MissionSO *Side = Make<MissionSO>(R"({"Key":"M_side"})"),
            *Main = Make<MissionSO>(R"({"Key":"M_main","IsMain":true})");
};
