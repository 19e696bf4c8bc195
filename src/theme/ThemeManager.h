#pragma once

#include "engine/Component.h"
#include "services/packs/AssetBundlePack.h"

namespace veloria {

// Content packs may dress the main scene for a season. The scene names what can change by keys (ThemeImage,
// ThemePlace), the last pack that carries a theme says what it shows, and the configuration can leave single keys as
// they are.
class ThemeManager {
 public:
  // Null: the scene keeps its own look.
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

// A place that a theme can decorate with an object of its own.
class ThemePlace : public Component {
 public:
  std::string key;
  void Start() override;
  static void Describe(Type& type);
};

}  // namespace veloria
