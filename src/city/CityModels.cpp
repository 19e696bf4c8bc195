/*
 * Ties the keys of the back end's JSON to the fields of the city records, so that models::FromJson
 * can fill a record from a text. A city's settings and its map are JSON texts inside the city's
 * own JSON: reading a CityData leaves them as they came, and GetMetaData and GetMapData parse them
 * when asked. CityMapResponse::Read takes a whole reply, and adds the souvenirs, which its table
 * of members doesn't cover.
 */
#include "city/CityModels.h"

#include "models/json/Members.h"

namespace veloria {

using models::Members;
using models::MembersOf;

const Members CityMetaData::members = MembersOf<CityMetaData>({
    {"background_id", &CityMetaData::backgroundID},
    {"music_id", &CityMetaData::musicID},
    {"comments_enabled", &CityMetaData::commentsEnabled},
});

const Members CityTileGeoData::members = MembersOf<CityTileGeoData>({
    {"x", &CityTileGeoData::gridX},
    {"y", &CityTileGeoData::gridY},
    {"flip_x", &CityTileGeoData::isFlipX},
    {"scale_multiplier", &CityTileGeoData::scaleMultiplier},
});

const Members CityTileData::members = MembersOf<CityTileData>({
    {"geo", &CityTileData::geoData},
    {"souvenir_id", &CityTileData::souvenirId},
});

const Members CityMapData::members = MembersOf<CityMapData>({{"tiles", &CityMapData::tilesData}});

const Members CityData::members = MembersOf<CityData>({
    {"id", &CityData::id},
    {"client_id", &CityData::clientID},
    {"name", &CityData::name},
    {"recent_visitors", &CityData::recentVisitors},
    {"meta_data", &CityData::metaDataStr},
    {"map_data", &CityData::mapDataStr},
    {"change_name_counter", &CityData::changeNameCounter},
    {"created_at", &CityData::createdAt},
    {"edited_at", &CityData::editedAt},
});

const Members CityClientLike::members = MembersOf<CityClientLike>({
    {"id", &CityClientLike::id},
    {"client_id", &CityClientLike::clientID},
    {"map_id", &CityClientLike::mapID},
    {"created_at", &CityClientLike::createdAt},
});

// The souvenirs have no entry here, so FromJson leaves them empty and Read has to fill them.
const Members CityMapResponse::members = MembersOf<CityMapResponse>({
    {"client_data", &CityMapResponse::clientData},
    {"city", &CityMapResponse::city},
    {"city_ids", &CityMapResponse::cityIds},
    {"client_like", &CityMapResponse::clientLike},
    {"total_likes_count", &CityMapResponse::totalLikesCount},
    {"total_views_count", &CityMapResponse::totalViewsCount},
});

const Members CityCreateResponse::members = MembersOf<CityCreateResponse>({{"id", &CityCreateResponse::cityId}});

const Members CityClientReactionResponse::members =
    MembersOf<CityClientReactionResponse>({{"reaction_type", &CityClientReactionResponse::reactionType}});

const Members RandomSouvenirCity::members = MembersOf<RandomSouvenirCity>({
    {"owner_id", &RandomSouvenirCity::ownerID},
    {"city_id", &RandomSouvenirCity::cityId},
});

const Members RandomSouvenirCityResponse::members =
    MembersOf<RandomSouvenirCityResponse>({{"cities", &RandomSouvenirCityResponse::cities}});

std::optional<CityMetaData> CityData::GetMetaData() const {
  // Each call parses the text anew and gives a separate record, so a change to the result doesn't
  // reach metaDataStr.
  return metaDataStr.empty() ? std::nullopt : models::FromJson<CityMetaData>(metaDataStr);
}

std::optional<CityMapData> CityData::GetMapData() const {
  return mapDataStr.empty() ? std::nullopt : models::FromJson<CityMapData>(mapDataStr);
}

CityMapResponse CityMapResponse::Read(std::string_view reply) {
  auto response = models::FromJson<CityMapResponse>(reply);
  if (!response) throw Error("a reply without a city");
  // The reply is parsed a second time, as plain JSON, to get at the souvenirs. This has to follow
  // the check above, since there is no record to put them in if the first reading failed.
  response->souvenirs = SouvenirClientData::ReadList(Json::Parse(reply)["souvenirs"]);
  // Without the move, the record and its lists would be copied out of the optional.
  return std::move(*response);
}

}  // namespace veloria
