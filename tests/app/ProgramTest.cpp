/*
 * Starts the real program through a shell and judges it from outside, by its exit status, its
 * output and the files it leaves. Tests either use the shared content through Run, or swap a
 * single content file through RunWith, which builds a fresh content folder each time. Both replace
 * Output, so Count has to be asked before the next run. The first tests cover scripted play, then
 * come the content check, the player's folder and damaged content.
 */
#include "tests/app/Program.h"

#include <stb/stb_image.h>

#include <set>

#include "engine/data/Files.h"

namespace {

TEST_F(ProgramTest, PlaysByScriptAndLeavesAPicture) {
  const std::string picture = (Folder / "end.png").string();
  // The scene's name has spaces and needs its quotes, because Run passes the whole line to a
  // shell.
  ASSERT_EQ(Run("--offscreen 180x320 --no-drawing --step 0.05 --seed 1 --scene '2 Fuel Dump' --script src/app/demo.txt "
                "--picture " +
                picture),
            0)
      << Output;
  int width = 0, height = 0, channels = 0;
  // Asking for 4 channels makes each pixel 4 bytes whatever the file holds, which is what lets the
  // loop below read a pixel as one uint32_t. The deleter frees the pixels also when an ASSERT
  // leaves the test early.
  std::unique_ptr<uint8_t, decltype(&stbi_image_free)> pixels(stbi_load(picture.c_str(), &width, &height, &channels, 4),
                                                              &stbi_image_free);
  ASSERT_TRUE(pixels);
  EXPECT_EQ(width, 180);
  EXPECT_EQ(height, 320);
  std::set<uint32_t> colors;
  for (int i = 0; i < width * height; ++i) colors.insert(reinterpret_cast<const uint32_t*>(pixels.get())[i]);
  EXPECT_GT(colors.size(), 1000u) << "the picture shows next to nothing";
}

TEST_F(ProgramTest, OneSeedGivesOneEndWithAndWithoutDrawing) {
  auto play = [this](const char* more) {
    // Saves of the run before would give the next one another start, and the pictures could differ
    // for that reason alone.
    fs::remove_all(Folder / "player");
    EXPECT_EQ(
        Run(engine::format("--offscreen 90x160 --step 0.1 --seed 7 --scene '2 Fuel Dump' --script src/app/demo.txt "
                           "--picture {}/end.png {}",
                           Folder.string(), more)),
        0)
        << Output;
    return engine::ReadFile(Folder / "end.png");
  };
  const std::string drawn = play("");
  // The files are compared inside EXPECT_TRUE, so that a difference doesn't print the bytes of two
  // pictures. The second run without drawing also shows that two equal runs agree with each other.
  EXPECT_TRUE(play("--no-drawing") == drawn);
  EXPECT_TRUE(play("--no-drawing") == drawn);
}

TEST_F(ProgramTest, EndsWithAnErrorWhenTheScriptFails) {
  std::ofstream(Folder / "wrong.txt") << "wait 0.1\nexpect /Hud/Nothing visible\n";
  // A script that fails ends the program with 1, an option it doesn't know with 2. The first line
  // of the script passes, hence the 2 after wrong.txt in the message.
  EXPECT_EQ(Run("--offscreen 90x160 --no-drawing --step 0.05 --script " + (Folder / "wrong.txt").string()), 1);
  EXPECT_NE(Output.find("wrong.txt:2: /Hud/Nothing is missing"), std::string::npos) << Output;
  EXPECT_EQ(Run("--offscrean 90x160"), 2);
}

TEST_F(ProgramTest, TheCheckNamesFileLineAndWhatWasMeant) {
  EXPECT_EQ(RunWith("scenes/Slips.json", R"({ "objects": [
    { "name": "Lamp", "components": [ { "type": "Light", "Intensty": 2 } ] },
    { "components": [ { "type": "Button", "Click": [ { "target": "/Lamp", "call": "SetIntensty", "value": 1 } ] } ] },
    { "components": [ { "type": "AudioSource", "Clip": "music/yart" } ] },
    { "template": "props/crat" },
    { "components": [ { "type": "MeshCollider", "Model": "walll" }, { "type": "EnemyPost", "Cover": "Behind" } ] },
    { "layer": "Grund", "components": [ { "type": "VirtualCamera", "Follow": "/Lamb" } ] } ] })",
                    "--check"),
            1);
  for (const char* expected :
       {R"(2: Light has no field "Intensty"; did you mean "Intensity"?)",
        R"(3: "/Lamp" has no operation "SetIntensty"; did you mean "SetIntensity"?)",
        R"(4: there is no AudioClip "music/yart"; did you mean "music/yard"?)",
        R"(5: there is no template "props/crat"; did you mean "props/crate"?)",
        R"(6: there is no model "walll"; did you mean "wall"?)",
        R"(6: there is no "Behind" here; there are Open, Kneeling, Low, CornerLeft, CornerRight)",
        R"(7: there is no layer "Grund"; did you mean "Ground"?)",
        R"(7: there is no object and no template "/Lamb"; did you mean "/Lamp"?)"})
    EXPECT_EQ(Count(std::string("content/scenes/Slips.json:") + expected), 1) << expected << "\n" << Output;
  // The total would give away a ninth complaint, which the loop above can't notice.
  EXPECT_EQ(Count("8 problems"), 1);
}

TEST_F(ProgramTest, TheCheckFindsItemsThatTheGameCouldNotUse) {
  EXPECT_EQ(RunWith("data/items/weapons/vole.json", R"({ "type": "WeaponDataSO", "Key": "Weapon_MP5",
    "Prefab": "models/weapons/swift" })",
                    "--check"),
            1);
  for (const char* expected : {"1: the game doesn't know it", "1: items/weapons/swift has the Key",
                               "1: a weapon needs an AllowedSlot", "2: a weapon's Prefab"})
    EXPECT_EQ(Count(std::string("content/data/items/weapons/vole.json:") + expected), 1) << expected << "\n" << Output;
  EXPECT_EQ(Count("4 problems"), 1);

  // RunWith starts again from a new content folder, so the vole of the first half is gone. The
  // slip is now in a template, yet the report names the item that uses it.
  EXPECT_EQ(
      RunWith("templates/weapons/swift.json",
              R"({ "template": "weapons/heron", "set": { ":Weapon_Rifle": { "ReloadAnimation": "ReloadSwitf" } } })",
              "--check"),
      1);
  EXPECT_EQ(Count("content/data/items/weapons/swift.json:2: its soldier would play \"ReloadSwitf\""), 1) << Output;
}

TEST_F(ProgramTest, TheCheckFindsWhatWouldBringTheGameDown) {
  const char* scene = R"({ "objects": [
    { "name": "Ground", "components": [ { "type": "NavSurface" }, { "type": "BoxCollider", "Size": [9, 1, 9] } ],
      "objects": [ { "name": "Stray", "at": [-99999, 0, 99999], "components": [ { "type": "BoxCollider" } ] } ] },
    { "turn": [0, 34, 0, 0] },
    { "name": "Sign", "components": [ { "type": "Canvas" }, { "type": "Text", "Text": "Halt", "FontSize": 9e6 } ] } ] })";
  // The same scene is used twice: the check must refuse it with 1, while playing it for 60 frames
  // must still end with 0 and log the NavSurface error in a single line.
  EXPECT_EQ(RunWith("scenes/Yard.json", scene, "--check"), 1);
  for (const char* expected : {"/Ground/Stray stands too far off", "Yard.json:4: a rotation", "/Sign has a FontSize"})
    EXPECT_EQ(Count(expected), 1) << expected << "\n" << Output;
  EXPECT_EQ(RunWith("scenes/Yard.json", scene, "--offscreen 36x64 --step 0.1 --scene Yard --frames 60"), 0) << Output;
  EXPECT_EQ(Count("error: The colliders below a NavSurface"), 1) << Output;

  const std::string picture = "textures/ui/icon-run.png";
  // A PNG begins with 8 bytes of signature and 25 of header, so 100 bytes still look like a
  // picture whose data then breaks off.
  EXPECT_EQ(RunWith(picture, engine::ReadFile("content/" + picture).substr(0, 100), "--check"), 1);
  EXPECT_EQ(Count("the picture is cut off"), 1) << Output;
}

TEST_F(ProgramTest, ASecondProgramLeavesThePlayersFolderAlone) {
  // The test's own process takes the folder first, and so plays the part of the program that is
  // running already. The folder must stay empty, which shows that the refused program wrote
  // nothing there.
  ASSERT_TRUE(engine::HoldFolder(Folder / "player"));
  EXPECT_EQ(Run("--offscreen 36x64 --no-drawing --step 0.1 --frames 40"), 1);
  EXPECT_EQ(Count("is running already"), 1) << Output;
  EXPECT_TRUE(fs::is_empty(Folder / "player"));
}

TEST_F(ProgramTest, OpenedAgainAtOnceItWaitsForTheOneThatIsClosing) {
  fs::create_directories(Folder / "player");
  // The background flock keeps the folder locked for 1 second. The pause of 0.3 seconds gives it
  // time to take the lock before the shell returns, which leaves the program about 0.7 seconds to
  // wait.
  const std::string other = "flock '" + (Folder / "player").string() + "' sleep 1 & sleep 0.3";
  ASSERT_EQ(std::system(other.c_str()), 0);
  EXPECT_EQ(Run("--offscreen 36x64 --no-drawing --step 0.1 --frames 4"), 0) << Output;
}

TEST_F(ProgramTest, SavesFromBeforeTheGameHadItsNameMoveAlong) {
  fs::create_directories(Folder / "game");
  engine::ReplaceFile(Folder / "game/preferences.json", R"({ "mine": 27 })");
  // The program inherits this variable from the test's process, which puts its data home inside
  // the test's own folder.
  setenv("XDG_DATA_HOME", Folder.c_str(), true);
  EXPECT_EQ(Run("--offscreen 36x64 --no-drawing --frames 1 --player ''"), 0) << Output;
  EXPECT_NE(engine::ReadFile(Folder / "sector-27/preferences.json").find("\"mine\": 27"), std::string::npos);
}

TEST_F(ProgramTest, ADamagedFileIsNamedOnceAndTheGameGoesOnWhereItCan) {
  std::ofstream(Folder / "wait.txt") << "until scene Yard\nwait 0.2\n";
  // The script's relative path works because RunWith makes Folder the current directory while the
  // program runs.
  const std::string play = "--offscreen 36x64 --step 0.1 --scene Yard --script wait.txt";
  struct Case {
    const char* File;
    int Status;
  };
  // Five damaged files leave the game able to go on and exit with 0. Without the scene that was
  // asked for there is nothing to play, so that one gives 1.
  for (Case each : {Case{"templates/props/crate.json", 0},
                    {"data/surfaces/wood.json", 0},
                    {"models/barrier.glb", 0},
                    {"textures/ui/icon-run.png", 0},
                    {"sounds/music/yard.ogg", 0},
                    {"scenes/Yard.json", 1}}) {
    // The same broken-off JSON goes into every file; for the model, the picture and the sound it
    // is simply not their format. Naming the file must take exactly one line, so repeated
    // complaints fail as well.
    EXPECT_EQ(RunWith(each.File, "{ \"objects\": [ {", play), each.Status) << Output;
    EXPECT_EQ(Count(std::string("content/") + each.File), 1) << Output;
  }
}

TEST_F(ProgramTest, WhoCantComeToAPlaceIsTakenToTheMenuAndTold) {
  std::ofstream(Folder / "told.txt") << R"(until /Popups/*Ok tappable
expect scene MainMenu
inspect
tap /Popups/*Ok
wait 1
/Loader:SceneLoaderController.Load "Nowhere"   # by way of the loader scene
until /Popups/*Ok tappable)";
  const std::string_view damaged = "{ \"objects\": [ {";
  // A default string_view has a null data(), by which RunWith tells a missing file from one with
  // other text. The first case thus removes the tutorial, and the next one damages it.
  for (auto [file, text] : {std::pair{"scenes/1 Tutorial.json", std::string_view()},
                            {"scenes/1 Tutorial.json", damaged},
                            {"templates/level/shell.json", damaged},
                            {"templates/hud/game-canvas.json", damaged},
                            {"templates/level/results.json", damaged}}) {
    // Each case begins without saves, so that an earlier one can't change where the game starts.
    fs::remove_all(Folder / "player");
    EXPECT_EQ(RunWith(file, text, "--offscreen 540x960 --no-drawing --step 0.05 --script told.txt"), 0) << file << "\n"
                                                                                                        << Output;
  }
}

TEST_F(ProgramTest, WithoutADisplayItSaysHowToPlayAllTheSame) {
  // Without these variables the program finds neither an X11 nor a Wayland display, and no
  // --offscreen is given in its place.
  for (const char* name : {"DISPLAY", "WAYLAND_DISPLAY", "XDG_RUNTIME_DIR"}) unsetenv(name);
  EXPECT_EQ(Run("--frames 1"), 1);
  EXPECT_EQ(Count("--offscreen"), 1) << Output;
}

}  // namespace
