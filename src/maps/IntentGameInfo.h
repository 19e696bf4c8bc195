#pragma once

#include <string>

#include "base/Words.h"
#include "models/room/Types.h"

namespace veloria {

// A game outside of this one that a category of the online lobby tells of.
struct IntentGameInfo {
  Words title;
  Words description;
  std::string intentPackage;       // the application's name, by which it is found on the device
  std::string imageUrl;            // of the tile's picture
  std::string intentUrl;           // opened when it is installed
  std::string intentDownloadLink;  // opened when it isn't; without one there is no tile
  models::MapType categoryType = models::MapType::None;
};

}  // namespace veloria
