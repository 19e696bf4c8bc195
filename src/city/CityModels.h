#pragma once

#include <optional>

#include "engine/draw/Picture.h"
#include "games/online/entry/ClientData.h"
#include "social/profile/Profile.h"

// The records of the cities that players build from their souvenirs, as they are stored and sent to other players.
namespace veloria {

// The settings of a city, such as its background and its music. They are stored as a JSON text within the city's
// record.
struct CityMetaData {
  std::int32_t backgroundID = 0;
  std::int32_t musicID = -1;  // the id of the song that plays in the city; -1 if there is none
  bool commentsEnabled = true;

  static const models::Members members;
};

// Where a souvenir stands in the city, and how large it is. The city's ground is a grid; `gridX` and `gridY` name the
// first cell that the souvenir covers.
struct CityTileGeoData {
  std::int32_t gridX = 0;
  std::int32_t gridY = 0;
  bool isFlipX = false;
  float scaleMultiplier = 1;

  static const models::Members members;
};

struct CityTileData {
  std::optional<CityTileGeoData> geoData;
  std::int32_t souvenirId = 0;

  static const models::Members members;
};

// The souvenirs that stand in a city. They are stored as a JSON text within the city's record.
struct CityMapData {
  models::List<std::optional<CityTileData>> tilesData = nullptr;

  static const models::Members members;
};

struct CityData {
  std::int32_t id = 0;
  models::Text clientID = nullptr;  // the id of the player who owns the city
  models::Text name = nullptr;
  models::List<ClientData> recentVisitors = nullptr;
  models::Text metaDataStr = nullptr;
  models::Text mapDataStr = nullptr;
  std::int32_t changeNameCounter = 0;
  // When the city was created, in UTC.
  models::Text createdAt = nullptr;
  models::Text editedAt = nullptr;  // when the city was last changed; null if it never was

  // Reads the city's settings from their JSON text. Gives nothing if the text is empty.
  std::optional<CityMetaData> GetMetaData() const;
  std::optional<CityMapData> GetMapData() const;

  static const models::Members members;
};

struct CityClientLike {
  std::int32_t id = 0;
  models::Text clientID = nullptr;
  std::int32_t mapID = 0;
  models::Text createdAt = nullptr;

  static const models::Members members;
};

// A city as the server sends it to a player who visits or builds it.
struct CityMapResponse {
  ClientData clientData;                      // the player who owns the city
  std::vector<SouvenirClientData> souvenirs;  // the owner's souvenirs that aren't placed in this city
  std::optional<CityData> city;               // the city itself; missing if the owner has none yet
  models::List<std::int32_t> cityIds = nullptr;
  std::optional<CityClientLike> clientLike;  // set if the player who has asked for the city likes it
  std::int32_t totalLikesCount = 0;
  std::int32_t totalViewsCount = 0;

  // Reads the back end's answer about a city. Throws Error if the answer can't be read.
  static CityMapResponse Read(std::string_view reply);

  static const models::Members members;
};

struct CityCreateResponse {
  std::int32_t cityId = 0;

  static const models::Members members;
};

enum class CityReactionType { None, Like, Dislike };

// The server's answer after the player has tapped the heart of a city.
struct CityClientReactionResponse {
  std::int32_t reactionType = 0;  // whether the player likes the city now, as a value of CityReactionType

  static const models::Members members;
};

struct RandomSouvenirCity {
  models::Text ownerID = nullptr;
  std::int32_t cityId = 0;

  static const models::Members members;
};

struct RandomSouvenirCityResponse {
  models::List<RandomSouvenirCity> cities = nullptr;

  static const models::Members members;
};

// The number of copies of a souvenir that aren't placed in the city.
struct CitySouvenirData {
  int id = 0;  // the souvenir's id in the game's catalogue
  int count = 0;
  Picture image;
};

}  // namespace veloria
