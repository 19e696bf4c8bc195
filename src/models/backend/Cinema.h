#pragma once

#include <optional>

#include "models/json/DateTime.h"
#include "models/json/Model.h"
#include "models/room/Types.h"

// The records from which the cinema's pages are built.
namespace veloria::models {

VELORIA_ENUM(VelorCinemaContentType, std::int32_t, NotSet, Image, Video, ExternalLink, News)
VELORIA_ENUM(VelorCinemaStatus, std::int32_t, NotActive, Active)

// A picture, a film, a link or a news item.
struct VelorCinemaContent {
  std::int32_t id = 0;
  Text cinemaId = nullptr;  // the back end's own name for the item
  Text titleEn = nullptr;
  Text titleFa = nullptr;
  Text descriptionEn = nullptr;  // only news items have one
  Text descriptionFa = nullptr;
  Text previewURL = nullptr;  // the address of the picture on the item's card
  Text contentURL = nullptr;  // the address of what a tap on the item opens
  VelorCinemaContentType contentType = VelorCinemaContentType::NotSet;
  std::int64_t seenCount = 0;
  std::int64_t likeCount = 0;
  std::int64_t commentCount = 0;
  DateTime createdAt;

  static const Members members;
};

// A row of items with its title. When the feed is read anew, the English title tells which row is which.
struct VelorCinemaContentScroller {
  Text titleEn = nullptr;
  Text titleFa = nullptr;
  List<VelorCinemaContent> contents = nullptr;

  static const Members members;
};

// A map whose running games can be watched.
struct VelorCinemaGameModeData {
  Text name = nullptr;  // the map's id
  std::int32_t playersCount = 0;

  static const Members members;
};

struct VelorCinemaMainPageResponse {
  std::optional<VelorCinemaContentScroller> previewScroller;  // the carousel
  List<VelorCinemaContentScroller> contentsScroller = nullptr;
  Dictionary<MapType, List<VelorCinemaGameModeData>> visitorGameModesData = nullptr;

  // The number of items in the carousel and in all rows together.
  int CountItems() const;

  static const Members members;
};

// What the player's device remembers of an item: that the player likes this news item, or was already asked about this
// film.
struct VelorCinemaContentHistory {
  std::int32_t id = 0;

  static const Members members;
};

}  // namespace veloria::models
