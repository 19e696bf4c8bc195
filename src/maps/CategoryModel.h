#pragma once

#include <string>

#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Language.h"
#include "models/room/Types.h"

namespace veloria {

using models::MapType;

// A kind of game in the lobby, as the configuration describes it.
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
  std::string particle;  // the name of the template for an effect on the game's tile; may be empty
  Color color;

  // The fields below are used only in the online lobby.
  std::string serverId;
  bool isHot = false;  // whether the game also has a wide tile in the online lobby
  Picture hotIconEn;
  Picture hotIconFa;
  Picture emptyTable;  // a picture of the game's table, shown when a list of tables is empty

  // These functions give the game's pictures in the player's language.
  const Picture& Icon() const { return PresentLanguage() == Language::Persian ? iconFa : iconEn; }
  const Picture& HotIcon() const { return PresentLanguage() == Language::Persian ? hotIconFa : hotIconEn; }
};

}  // namespace veloria
