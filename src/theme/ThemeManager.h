#pragma once

#include "engine/Component.h"
#include "services/packs/AssetBundlePack.h"

namespace veloria {

// Content packs can change the look of the main scene for a season. The scene gives a key to everything that can change
// (see `ThemeImage` and `ThemePlace`). The last pack with a theme tells what is shown for each key. The configuration
// can exclude keys.
class ThemeManager {
 public:
  // These functions find what the theme shows for a key. They give null if the scene keeps its own look there.
  static const Picture* FindSprite(std::string_view key);
  static const AssetBundlePack::ObjectTemplate* FindDecoration(std::string_view key);
};

// An image that a theme can replace.
class ThemeImage : public Component {
 public:
  std::string key;
  void Start() override;
  static void Describe(Type& type);
};

// A place at which a theme can add an object.
class ThemePlace : public Component {
 public:
  std::string key;
  void Start() override;
  static void Describe(Type& type);
};

}  // namespace veloria
