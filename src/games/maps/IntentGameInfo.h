#pragma once

#include <string>

#include "base/Words.h"
#include "models/room/Types.h"

namespace veloria {

// Another application that the online lobby advertises with a tile.
struct IntentGameInfo {
  Words title;
  Words description;
  std::string intentPackage;  // the advertised application's package name, by which it is found on the device
  std::string imageUrl;       // the web address of the picture on the application's tile
  std::string intentUrl;      // the address that a tap on the tile opens if the advertised application is installed
  // The address that is opened if the application isn't installed; without it there is no tile.
  std::string intentDownloadLink;
  models::MapType categoryType = models::MapType::None;
};

}  // namespace veloria
