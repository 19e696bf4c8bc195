/*
 * Builds the objects of the progress bar by hand, sends one report through the shared event and
 * then calls Show directly, to see which parts each of them changes. The event fills the bar, the
 * label, the title and the sizes; Show with a bare number moves the bar and empties the sizes but
 * leaves the title.
 */
#include "app/startup/AssetBundleHUD.h"

#include "services/packs/AssetBundleStorageHelper.h"
#include "tests/engine/Fixture.h"

namespace veloria {

TEST_F(WorldTest, TheProgressBarShowsHowFarTheContentPacksAre) {
  Object& screen = Object::Create("screen");
  Object::Create("fill", &screen);
  AssetBundleHUD& hud = screen.Add<AssetBundleHUD>();
  hud.slider = &screen.Add<Bar>();
  const auto addText = [&](const char* name) -> Object& {
    Object& object = Object::Create(name, &screen);
    object.Add<RtlText>();
    return object;
  };
  hud.sliderLabel = &addText("percent").Get<Text>();
  hud.sliderTitle = &addText("title").Add<Translation>();
  hud.sliderProgress = &addText("sizes").Add<Translation>();
  // Reads the text component beside the translation on the same object, so the checks see what is
  // displayed.
  const auto textOf = [](const Ref<Translation>& words) { return words->GetObject().Get<Text>().text; };

  AssetBundleStorageHelper::progressed.Invoke({.part = 0.5f,
                                               .title = {.fa = "در حال دانلود X", .en = "Downloading X"},
                                               .sizes = {.fa = "1.0 کیلوبایت", .en = "1.0 KB"}});
  EXPECT_EQ(hud.sliderLabel->text, "50%");
  EXPECT_FLOAT_EQ(hud.slider->Value(), 0.5f);
  EXPECT_EQ(textOf(hud.sliderTitle), "در حال دانلود X");
  EXPECT_NE(textOf(hud.sliderProgress), "");
  AssetBundleHUD::Show(0);
  EXPECT_FLOAT_EQ(hud.slider->Value(), 0);
  EXPECT_EQ(textOf(hud.sliderTitle), "در حال دانلود X") << "it stays until another one comes";
  EXPECT_EQ(textOf(hud.sliderProgress), "");
}

}  // namespace veloria
