#pragma once

#include "sdk/kernel/SettingsAsset.h"
#include "standins/StandinWindow.h"

namespace engine {
class RectTransform;
class Text;
}  // namespace engine

// The pages that the stand-in of the web view knows; it fetches none. Its call is "WebView.Load".
class WebPages : public SingletonSettingsAsset<WebPages> {
 public:
  struct Section {
    std::string Heading, Text;
    static void Describe(Type<Section>& type);
  };
  struct Page {
    std::string Address, Title;
    std::vector<Section> Sections;
    static void Describe(Type<Page>& type);
  };
  std::vector<Page> Pages;
  Page Missing;  // for every other address

  static void Describe(Type<WebPages>& type);
};

// Shows one of them, in the game's own look whatever colours were asked for.
class WebPageWindow : public StandinWindow {
 public:
  Ref<engine::RectTransform> Frame;
  Ref<engine::Text> Title, Body, DoneLabel;
  std::string HeadingStyle;  // tags that begin a section's heading: bold, with a size and a colour

  void ShowPage(const WebPages::Page& page);
  void RequestClose() { Back.Raise(); }

  static void Describe(Type<WebPageWindow>& type);
};
