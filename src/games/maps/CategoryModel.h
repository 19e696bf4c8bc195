#pragma once

#include <string>

#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Language.h"
#include "models/room/Types.h"

namespace veloria {

using models::MapType;

// One game of the lobby, such as Hokm or Ludo, with its name and pictures, as the configuration describes it.
struct CategoryModel {
  std::string id;
  Words name;
  MapType categoryType = MapType::None;
  bool isActive = false;      // whether the game can be played
  bool isEnable = false;      // whether the lobby lists the game
  bool isComingSoon = false;  // whether the lobby lists the game as one that will come later
  bool underMaintained = false;
  Picture iconEn;
  Picture iconFa;
  // The name of the template for a visual effect on the game's tile in the lobby; empty for no effect.
  std::string particle;
  Color color;

  // The fields below are used only in the online lobby.
  std::string serverId;
  bool isHot = false;  // whether the game has the wide tile in the online lobby
  Picture hotIconEn;
  Picture hotIconFa;
  Picture emptyTable;  // a picture of the game's table, shown when no player has made a table that others could join

  // These functions return the game's icon for the language that the player has chosen.
  const Picture& Icon() const { return PresentLanguage() == Language::Persian ? iconFa : iconEn; }
  const Picture& HotIcon() const { return PresentLanguage() == Language::Persian ? hotIconFa : hotIconEn; }
};

}  // namespace veloria
