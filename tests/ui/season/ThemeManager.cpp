/*
 * Checks which images a theme replaces. The test stores a configuration and has it read, puts a
 * theme into the shared `AssetBundlePack`, and then creates one object for each key to see which
 * picture it ends up with.
 */
#include "ui/season/ThemeManager.h"

#include "engine/draw/Image.h"
#include "services/settings/Configuration.h"
#include "tests/Device.h"

namespace veloria {
namespace {

TEST_F(Device, AThemeChangesWhatItNamesUnlessTheConfigurationForbidsIt) {
  const Json data =
      Json::Record{{"data", "{}"},
                   {"game_data", R"([{"name":"theme_data","steps":[{"name":"first_config","win_conditions":[)"
                                 R"({"item":"disable_sprite_pool_keys","item_count":"crown-tea house"}]}]}])"}};
  Preferences::SetString("appConfig", data.Write());
  Configuration::Read();
  const Picture coin = Picture::Named("icons/coin");
  AssetBundlePack::Shared().themeModel = std::make_shared<AssetBundlePack::ThemeModel>(
      AssetBundlePack::ThemeModel{.canApplyTheme = true, .spritePool = {{"tea", coin}, {"crown", coin}, {"door", {}}}});
  // The object is inactive while `ThemeImage` is added, so the key is already set when the object
  // becomes active.
  const auto shown = [&](const std::string& key) {
    Object& object = Object::Create(key);
    Image& image = object.Add<Image>();
    object.SetActive(false);
    object.Add<ThemeImage>().key = key;
    object.SetActive(true);
    Run(0.1);
    return image.picture.Name();
  };
  // The configuration forbids `crown` and `tea house`, divided by the hyphen. `tea` is only part
  // of a forbidden name and keeps its theme.
  EXPECT_EQ(shown("tea"), coin.Name());
  EXPECT_NE(shown("crown"), coin.Name());
  EXPECT_NE(shown("roof"), coin.Name());
  EXPECT_FALSE(ThemeManager::FindSprite("door")) << "a key without a picture changes nothing";
  AssetBundlePack::Shared().themeModel = nullptr;
}

}  // namespace
}  // namespace veloria
