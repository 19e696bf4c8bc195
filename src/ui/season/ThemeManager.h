#pragma once

#include "engine/Component.h"
#include "services/packs/AssetBundlePack.h"

namespace veloria {

// Changes the look of the main scene for a season, with pictures and objects from downloaded content packs. Every place
// in the scene that can change has a key (see `ThemeImage` and `ThemePlace`), and the last pack with a theme names the
// picture or object for each key. The server's configuration can forbid changes for single keys.
class ThemeManager {
 public:
  // These functions find the picture or the object that the seasonal theme shows at the place with this key. They give
  // null if the theme changes nothing there.
  static const Picture* FindSprite(std::string_view key);
  static const AssetBundlePack::ObjectTemplate* FindDecoration(std::string_view key);
};

// A picture in the main scene that a seasonal theme can replace.
class ThemeImage : public Component {
 public:
  std::string key;
  void Start() override;
  static void Describe(Type& type);
};

// A place in the main scene at which a seasonal theme can add an object.
class ThemePlace : public Component {
 public:
  std::string key;
  void Start() override;
  static void Describe(Type& type);
};

}  // namespace veloria
