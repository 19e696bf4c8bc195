#pragma once

#include <optional>

#include "models/json/DateTime.h"
#include "models/json/Model.h"
#include "models/room/Types.h"

// What the cinema shows.
namespace veloria::models {

VELORIA_ENUM(VelorCinemaContentType, std::int32_t, NotSet, Image, Video, ExternalLink, News)
VELORIA_ENUM(VelorCinemaStatus, std::int32_t, NotActive, Active)

// A picture, a film, a link or a news item.
struct VelorCinemaContent {
  std::int32_t id = 0;
  Text cinemaId = nullptr;  // the back end's own name for it
  Text titleEn = nullptr;
  Text titleFa = nullptr;
  Text descriptionEn = nullptr;  // of a news item
  Text descriptionFa = nullptr;
  Text previewURL = nullptr;  // the picture of its card; what the carousel shows of a link
  Text contentURL = nullptr;  // what a tap opens; what the carousel shows of everything else
  VelorCinemaContentType contentType = VelorCinemaContentType::NotSet;
  std::int64_t seenCount = 0;
  std::int64_t likeCount = 0;
  std::int64_t commentCount = 0;
  DateTime createdAt;

  static const Members members;
};

// A row with its title. By the English one it is known again when the feed is read anew.
struct VelorCinemaContentScroller {
  Text titleEn = nullptr;
  Text titleFa = nullptr;
  List<VelorCinemaContent> contents = nullptr;

  static const Members members;
};

// A map on which games can be watched now.
struct VelorCinemaGameModeData {
  Text name = nullptr;  // the map's id
  std::int32_t playersCount = 0;

  static const Members members;
};

struct VelorCinemaMainPageResponse {
  std::optional<VelorCinemaContentScroller> previewScroller;  // the carousel
  List<VelorCinemaContentScroller> contentsScroller = nullptr;
  Dictionary<MapType, List<VelorCinemaGameModeData>> visitorGameModesData = nullptr;

  // The items of the carousel and of all rows.
  int CountItems() const;

  static const Members members;
};

// What the player's device remembers of an item: he likes this news item, or was asked about this film.
struct VelorCinemaContentHistory {
  std::int32_t id = 0;

  static const Members members;
};

}  // namespace veloria::models
