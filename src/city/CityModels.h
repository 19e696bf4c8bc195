#pragma once

#include <optional>

#include "engine/draw/Picture.h"
#include "online/entry/ClientData.h"
#include "social/profile/Profile.h"

// The records of the cities that players build from their souvenirs, as they are stored and sent to other players.
namespace veloria {

// The settings of a city, such as its background and its song. They are stored as a JSON text within the city's record.
struct CityMetaData {
  std::int32_t backgroundID = 0;
  std::int32_t musicID = -1;  // the id of the song that plays in the city; -1 if there is none
  bool commentsEnabled = true;

  static const models::Members members;
};

// Where a souvenir stands on the city's grid: it covers `scaleMultiplier` cells in each direction, beginning with this
// cell.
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
  // The dates on which the city was made and last changed, in UTC and in the game's own format.
  models::Text createdAt = nullptr;
  models::Text editedAt = nullptr;  // the date of the last change; null if the city was never changed

  // Reads the city's settings from their JSON text. Gives nothing if the text is empty.
  std::optional<CityMetaData> GetMetaData() const;
  std::optional<CityMapData> GetMapData() const;

  static const models::Members members;
};

// A player's like for a city.
struct CityClientLike {
  std::int32_t id = 0;
  models::Text clientID = nullptr;
  std::int32_t mapID = 0;
  models::Text createdAt = nullptr;

  static const models::Members members;
};

// A city as the back end sends it to a player.
struct CityMapResponse {
  ClientData clientData;                      // the player who owns the city
  std::vector<SouvenirClientData> souvenirs;  // the owner's souvenirs that don't stand in this city
  std::optional<CityData> city;               // missing if the owner has no city yet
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

// Whether the player likes the city after they have tapped the heart.
struct CityClientReactionResponse {
  std::int32_t reactionType = 0;  // whether the player likes the city; a value of the enumeration CityReactionType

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
