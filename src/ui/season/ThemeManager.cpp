/*
 * Looks up a seasonal theme's picture or object by key and applies it to the scene. `ThemeImage`
 * and `ThemePlace` ask once, in `Start`, so a theme that arrives later doesn't change them.
 * Without a usable entry the scene keeps its own look.
 */
#include "ui/season/ThemeManager.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "services/settings/Configuration.h"

namespace veloria {

VELORIA_COMPONENT(ThemeImage)
VELORIA_COMPONENT(ThemePlace)

namespace {

using Theme = AssetBundlePack::ThemeModel;

// Whether the server's configuration forbids a seasonal theme to change the picture or object with this key. `item`
// names the setting that lists the forbidden keys, with "-" between them.
bool IsDisabled(std::string_view key, const char* item) {
  const Challenge* data = Challenge::Find(Configuration::GameData(), "theme_data");
  const Challenge::Step* step = data ? data->FindStep("first_config") : nullptr;
  std::string keys;
  if (!step || !ChallengeStepUtil::TryGetWinConditionItemValue(step, item, keys)) return false;
  // The added hyphens make only whole keys match: with "12-30" the text searched is "-12-30-",
  // which contains "-30-" but not "-3-".
  return ("-" + keys + "-").find("-" + std::string(key) + "-") != std::string::npos;
}

template <typename Value>
const Value* Find(std::vector<AssetBundlePack::KeyValue<Value>> Theme::* pool, std::string_view key, const char* item) {
  const Theme* theme = AssetBundlePack::Shared().themeModel.get();
  if (!theme || !theme->canApplyTheme || IsDisabled(key, item)) return nullptr;
  const Value* found = nullptr;
  // The loop doesn't stop at the first match, so the last entry with this key wins. The result
  // points into the theme's own list and mustn't outlive it.
  for (const auto& entry : theme->*pool) {
    if (entry.key == key) found = &entry.value;
  }
  return found;
}

}  // namespace

const Picture* ThemeManager::FindSprite(std::string_view key) {
  const Picture* const sprite = Find(&Theme::spritePool, key, "disable_sprite_pool_keys");
  // An entry with an empty picture counts as none, so it can't blank the image in the scene.
  return sprite && *sprite ? sprite : nullptr;
}

const AssetBundlePack::ObjectTemplate* ThemeManager::FindDecoration(std::string_view key) {
  return Find(&Theme::instantiatableObjectPool, key, "disable_object_pool_keys");
}

void ThemeImage::Start() {
  if (const Picture* sprite = ThemeManager::FindSprite(key)) GetObject().Get<Image>().picture = *sprite;
}

void ThemeImage::Describe(Type& type) { VELORIA_FIELDS(ThemeImage, key); }

void ThemePlace::Start() {
  if (const auto* decoration = ThemeManager::FindDecoration(key)) decoration->Instantiate(GetObject());
}

void ThemePlace::Describe(Type& type) { VELORIA_FIELDS(ThemePlace, key); }

}  // namespace veloria
