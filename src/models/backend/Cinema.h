#pragma once

#include <optional>

#include "models/json/DateTime.h"
#include "models/json/Model.h"
#include "models/room/Types.h"

// The records from which the pages of the cinema are built. The cinema is the part of the game with films, news and
// running games to watch.
namespace veloria::models {

VELORIA_ENUM(VelorCinemaContentType, std::int32_t, NotSet, Image, Video, ExternalLink, News)
VELORIA_ENUM(VelorCinemaStatus, std::int32_t, NotActive, Active)

// An item of the cinema: a picture, a film, a link or a news item.
struct VelorCinemaContent {
  std::int32_t id = 0;
  Text cinemaId = nullptr;  // the id by which the back end knows this picture, film, link or news item of the cinema
  Text titleEn = nullptr;
  Text titleFa = nullptr;
  Text descriptionEn = nullptr;  // the text of a news item in English, or the sentence above a film
  Text descriptionFa = nullptr;
  Text previewURL = nullptr;  // the web address of the preview picture on the item's card in the cinema
  Text contentURL = nullptr;  // the web address that is opened when the player taps this item in the cinema
  VelorCinemaContentType contentType = VelorCinemaContentType::NotSet;
  std::int64_t seenCount = 0;
  std::int64_t likeCount = 0;
  std::int64_t commentCount = 0;
  DateTime createdAt;

  static const Members members;
};

// A row of items on the cinema's page, with its title. When the page is loaded again, the same row is recognized by its
// English title.
struct VelorCinemaContentScroller {
  Text titleEn = nullptr;
  Text titleFa = nullptr;
  List<VelorCinemaContent> contents = nullptr;

  static const Members members;
};

// A map whose running games people can watch.
struct VelorCinemaGameModeData {
  Text name = nullptr;  // the id of the map
  std::int32_t playersCount = 0;

  static const Members members;
};

struct VelorCinemaMainPageResponse {
  // The row of large pictures at the top of the cinema's page.
  std::optional<VelorCinemaContentScroller> previewScroller;
  List<VelorCinemaContentScroller> contentsScroller = nullptr;
  Dictionary<MapType, List<VelorCinemaGameModeData>> visitorGameModesData = nullptr;

  // The number of items in the cinema's top row and in all its other rows together.
  int CountItems() const;

  static const Members members;
};

// The id of an item in the cinema, stored on the device: a news item that the player likes, or a film about which they
// were already asked whether they like it.
struct VelorCinemaContentHistory {
  std::int32_t id = 0;

  static const Members members;
};

}  // namespace veloria::models
