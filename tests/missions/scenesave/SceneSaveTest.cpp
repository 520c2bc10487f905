/*
 * Saves a scene into the preferences, reopens it and checks what comes back, both from a good text
 * and from damaged ones. Open builds the same scene each time, so a difference after reopening
 * comes from the stored text. The lamp is the witness: it starts switched off and is lit by the
 * module in Room once that is unlocked.
 */
#include <gtest/gtest.h>

#include "engine/data/Preferences.h"
#include "missions/scenesave/Entity.h"
#include "missions/scenesave/EntitySerializer.h"
#include "missions/scenesave/SceneSaveManager.h"
#include "progression/homebase/MetaBaseModule.h"
#include "tests/World.h"

namespace {

void Open() {
  Scenes::Open(R"({ "objects": [
    { "name": "Store", "components": [ { "type": "EntitySerializer" } ] }, { "components": [ { "type": "SceneSaveManager" } ] },
    { "name": "Lamp", "active": false },
    { "name": "Room", "at": [1, 2, 3], "components": [ { "type": "Entity", "ID": "a", "SerializableComponents": [":Entity", ":MetaBaseModule"] },
      { "type": "MetaBaseModule", "ActivateEvent": [ { "target": "/Lamp", "call": "SetActive", "value": true } ] } ] },
    { "name": "Twin", "components": [ { "type": "Entity", "ID": "a", "SaveTransform": false } ] },
    { "name": "Nameless", "at": [7, 0, 0], "components": [ { "type": "Entity" } ] } ] })",
               "Camp");
  Frame::Run();
}
Object* At(std::string_view path) { return Scenes::FindObject(path); }

TEST(SceneSaveTest, WritesItsFormAndBringsTheSceneBack) {
  Open();
  At("/Room")->Get<MetaBaseModule>()->Unlock();
  At("/Room")->SetPosition({1.5f, 0, -4});
  At("/Twin")->SetPosition({5, 5, 5});
  At("/Twin")->SetActive(false);
  SceneSaveManager::Instance->Save();
  // Compared to the letter, with indentation and "0.0". The entities are JSON stored as strings,
  // and the component data are strings within these, hence the doubled escapes. Nameless has no ID
  // and is left out.
  EXPECT_EQ(Preferences::GetText("GameData"), R"({
    "Scenes": [
        {
            "LevelName": "Camp",
            "IsFirstLoaded": true,
            "Entities": [
                "{\"PrefabGUID\":\"\",\"ID\":\"a\",\"Active\":true,\"Pos\":{\"x\":1.5,\"y\":0.0,\"z\":-4.0},\"Rot\":{\"x\":0.0,\"y\":0.0,\"z\":0.0,\"w\":1.0},\"CmpsData\":[\"\",\"{\\\"Unlocked\\\":true}\"]}",
                "{\"PrefabGUID\":\"\",\"ID\":\"a\",\"Active\":false,\"Pos\":{\"x\":5.0,\"y\":5.0,\"z\":5.0},\"Rot\":{\"x\":0.0,\"y\":0.0,\"z\":0.0,\"w\":1.0},\"CmpsData\":[]}"
            ]
        }
    ]
})");

  Scenes::Close();
  LogCatcher log;
  Open();
  EXPECT_TRUE(At("/Lamp")->Active()) << "the module woke unlocked";
  EXPECT_EQ(At("/Room")->Position(), Vec3(1.5f, 0, -4));
  // Its position was written as 5, 5, 5 but is not applied, as SaveTransform is off; the
  // switched-off state is. Despite the common ID, Room and Twin each get their own record back.
  EXPECT_TRUE(!At("/Twin")->Active() && At("/Twin")->Position() == Vec3());
  EXPECT_TRUE(
      log.Has("Load error: Interface ISaveSerialized not exist: Entity Name = Room ID = a Component Index = 0"));
  // The stored flag says true, yet the answer is false once the scene has been loaded from the
  // text; Delete turns it back.
  EXPECT_FALSE(SceneSaveManager::Instance->LevelIsFirstLoaded());
  SceneSaveManager::Instance->Delete();
  EXPECT_TRUE(SceneSaveManager::Instance->LevelIsFirstLoaded());
}

TEST(SceneSaveTest, GoesOnWhateverIsStored) {
  auto scene = [](std::string_view entities) {
    return format(R"({{"Scenes":[{{"LevelName":"Camp","Entities":[{}]}}]}})", entities);
  };
  // Still good although it lacks the transform, has an unknown member and brings one component
  // entry more than Room has components.
  const std::string good =
      R"("{\"ID\":\"a\",\"Active\":true,\"New\":1,\"CmpsData\":[\"\",\"{\\\"Unlocked\\\":true}\",\"more\"]}")";
  const struct {
    std::string Stored, Logged;
    bool Unlocked;
  } cases[] = {{R"({"Scenes":[{"LevelN)", "set aside", false},
               {"[]", "set aside", false},
               {R"({"Scenes":7})", "", false},
               {scene(R"("{", "", "{}", )" + good), "can't be read", true},
               {scene(R"("{\"ID\":\"a\",\"Active\":true,\"CmpsData\":[\"\",\"{\"]}")"), "SET SAVE DATA ERROR ", false}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.Stored);
    Scenes::Close();
    Preferences::SetText("GameData", each.Stored);
    LogCatcher log;
    Open();
    EXPECT_TRUE(each.Logged.empty() || log.Has(each.Logged));
    EXPECT_EQ(At("/Lamp")->Active(), each.Unlocked);
    // Entries without an ID, such as "{}", must not be taken for the record of the object that has
    // none either.
    EXPECT_TRUE(At("/Nameless")->Active() && At("/Nameless")->Position().x == 7);

    // Whatever was stored before, a new save must replace it with a text that can be loaded.
    At("/Room")->Get<MetaBaseModule>()->Unlock();
    SceneSaveManager::Instance->Save();
    Scenes::Close();
    Open();
    EXPECT_TRUE(At("/Lamp")->Active()) << "saving works again";
  }
}

}  // namespace
