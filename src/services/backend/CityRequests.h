/*
 * Turns calls about souvenirs, cities, cinema comments and music into requests for the back end.
 * The inline methods keep no state: they pair a request type with named fields and hand both, with
 * the caller's callbacks, to the helpers Get, SendPost and Put. They return nothing, so an answer
 * can be had only through `onComplete` or `onError`.
 */
#pragma once

#include "services/backend/Requests.h"
#include "services/backend/SocialTypes.h"

namespace veloria::requests {

// Requests about souvenirs, cities, the cinema and music.
struct CityRequests {
  // --- Souvenirs ---
  static void SendSouvenir(Text clientId, int itemId, int price, SouvenirPriceType priceType, bool isAnonymous,
                           On onComplete, On onError = {}, Key key = {}) {
    // The price and its type are passed along with the item, the type as the enum itself. The `{}`
    // before `key` fills the place of the timeout, which this method doesn't offer; without it,
    // `key` would land in the wrong parameter.
    SendPost(RequestType::send_souvenir,
             {{"client_id", clientId},
              {"item_id", itemId},
              {"price", price},
              {"price_type", priceType},
              {"anonymous", isAnonymous}},
             onComplete, onError, {}, key);
  }
  static void ApplySouvenir(Text clientId, int itemId, bool isAnonymous, On onComplete, On onError = {},
                            Timeout timeout = {}, Key key = {}) {
    // Unlike SendSouvenir, this passes no price or price type, and it lets the caller choose the
    // timeout.
    SendPost(RequestType::apply_souvenor, {{"client_id", clientId}, {"item_id", itemId}, {"anonymous", isAnonymous}},
             onComplete, onError, timeout, key);
  }
  static void GetSouvenir(On onComplete, On onError = {}) { Get(RequestType::get_souvenir, {}, onComplete, onError); }
  static void GetClientSouvenirs(Text id, int page, On onComplete, On onError = {}) {
    Get(RequestType::get_client_souvenirs, {{"client_id", id}, {"page", page}}, onComplete, onError);
  }

  // --- The city ---
  // Gets a city of a player. Without `cityId` this is the player's first city.
  static void GetSouvenirCity(Text clientId, int cityId = -1, On onComplete = {}, On onError = {});
  static void CreateSouvenirCity(Text name, int backgroundId, On onComplete, On onError = {}, Key key = {}) {
    SendPost(RequestType::create_souvenir_city, {{"name", name}, {"background_id", backgroundId}}, onComplete, onError,
             {}, key);
  }
  // Changes the name, the settings or the map of a player's city. Whatever is given as an empty text stays unchanged.
  static void UpdateSouvenirCity(int cityId, Text name = {}, Text metaData = {}, Text mapData = {}, On onComplete = {},
                                 On onError = {}, Key key = {});
  static void ReactionSouvenirCity(int cityId, On onComplete, On onError = {}, Key key = {}) {
    SendPost(RequestType::reaction_souvenir_city, {{"city_id", cityId}}, onComplete, onError, {}, key);
  }
  // All five fields are filled, whatever the action is. A call with just an action and map 7
  // passes comment_id -1, an empty comment_text and comment_page 0. The number goes in as
  // "map_id", not as the "city_id" that ReactionSouvenirCity uses.
  static void CommentSouvenirCity(Text action, int mapId, int commentId = -1, Text commentText = {},
                                  int commentPage = 0, On onComplete = {}, On onError = {}, Key key = {}) {
    SendPost(RequestType::comment_souvenir_city,
             {{"action", action},
              {"map_id", mapId},
              {"comment_id", commentId},
              {"comment_text", commentText},
              {"comment_page", commentPage}},
             onComplete, onError, {}, key);
  }
  static void GetRandomSouvenirCities(On onComplete, On onError = {}) {
    Get(RequestType::random_souvenir_city, {}, onComplete, onError);
  }

  // --- Cinema and music ---
  static void DoVelorCinemaAction(Text action, int contentId, int commentId = -1, Text commentText = {},
                                  int commentPage = 0, On onComplete = {}, On onError = {}, Key key = {}) {
    // Has the same comment fields and defaults as CommentSouvenirCity, but names its subject by
    // "content_id" and goes out through Put, not SendPost.
    Put(RequestType::velor_cinema_action,
        {{"action", action},
         {"content_id", contentId},
         {"comment_id", commentId},
         {"comment_text", commentText},
         {"comment_page", commentPage}},
        onComplete, onError, {}, key);
  }
  static void SetMusicStatistics(Text action, int musicId, On onComplete = {}, On onError = {}) {
    SendPost(RequestType::set_music_statistics, {{"action", action}, {"music_id", musicId}}, onComplete, onError);
  }
  static void GetMusicStatistics(On onComplete = {}, On onError = {}) {
    Get(RequestType::get_music_statistics, {}, onComplete, onError);
  }
};

}  // namespace veloria::requests
