#pragma once

#include <functional>

#include "engine/Component.h"
#include "games/maps/OnlineGameModeInfo.h"

namespace veloria {

class Image;
class KeyPrice;
class Translation;

// The people who have just played together.
struct Company {
  int people = 0;
  int lowestLevel = 0;
};

// The window in which a player chooses the next game for the whole company. Each game has one table: the cheapest one
// that has a seat for everybody, and that all of them may enter.
class OtherGames : public Component {
 public:
  using Choose = std::function<void(const OnlineGameModeInfo& map)>;

  Ref<Object> tiles;

  static void Open(const Company& company, Choose choose);
  static void Describe(Type& type);
};

// One game in that window, with what its table costs.
class OtherGame : public Component {
 public:
  Ref<Image> icon;
  Ref<Translation> title;
  Ref<KeyPrice> fee;

  void Show(const OnlineGameModeInfo& map, OtherGames::Choose choose);
  void Play();
  static void Describe(Type& type);

 private:
  OnlineGameModeInfo map_;
  OtherGames::Choose choose_;
};

}  // namespace veloria
