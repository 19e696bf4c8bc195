#pragma once

#include <string>

#include "base/Words.h"
#include "models/room/Types.h"

namespace veloria {

// Another game, for which a category of the online lobby has a tile.
struct IntentGameInfo {
  Words title;
  Words description;
  std::string intentPackage;       // the application's name, by which it is found on the device
  std::string imageUrl;            // the address of the tile's picture
  std::string intentUrl;           // opened if the application is installed
  std::string intentDownloadLink;  // opened if the application isn't installed; without this address there is no tile
  models::MapType categoryType = models::MapType::None;
};

}  // namespace veloria
