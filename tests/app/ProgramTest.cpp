#include "tests/app/Program.h"

#include <stb/stb_image.h>

#include <set>

namespace {

TEST_F(ProgramTest, PlaysByScriptAndLeavesAPicture) {
  const std::string picture = (Folder / "end.png").string();
  ASSERT_EQ(Run("--offscreen 180x320 --step 0.05 --seed 1 --scene Yard --script src/app/demo.txt --picture " + picture), 0) << Output;
  int width = 0, height = 0, channels = 0;
  std::unique_ptr<uint8_t, decltype(&stbi_image_free)> pixels(stbi_load(picture.c_str(), &width, &height, &channels, 4), &stbi_image_free);
  ASSERT_TRUE(pixels);
  EXPECT_EQ(width, 180);
  EXPECT_EQ(height, 320);
  std::set<uint32_t> colors;
  for (int i = 0; i < width * height; ++i) colors.insert(reinterpret_cast<const uint32_t*>(pixels.get())[i]);
  EXPECT_GT(colors.size(), 1000u) << "the picture shows next to nothing";
}

TEST_F(ProgramTest, EndsWithAnErrorWhenTheScriptFails) {
  std::ofstream(Folder / "wrong.txt") << "wait 0.1\nexpect /Hud/Nothing visible\n";
  EXPECT_EQ(Run("--offscreen 90x160 --step 0.05 --script " + (Folder / "wrong.txt").string()), 1);
  EXPECT_NE(Output.find("wrong.txt:2: /Hud/Nothing is missing"), std::string::npos) << Output;
  EXPECT_EQ(Run("--offscrean 90x160"), 2);
}

}  // namespace
