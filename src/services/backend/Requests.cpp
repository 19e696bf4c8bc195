/*
 * Packs the arguments of game actions, partly with values saved in Preferences, into named fields
 * and sends them through Get, Put or SendPost to Post::Request. That function takes its own copies
 * of the callbacks, so the caller's may go out of scope before the answer comes. GetAppConfig
 * alone keeps state between calls: a list of callers who share one running request.
 */
#include "services/backend/Requests.h"

#include "base/Log.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "services/backend/Social.h"

namespace veloria::requests {

namespace {

std::string PlayerName() {
  const std::string name = Preferences::GetString("name");
  return name.empty() ? Preferences::GetString("clinet_id", "Guest") : name;
}

}  // namespace

// Only sends the request. The sign-in in Social stores the token from the reply and calls Login
// afterwards, which refuses to send without it.
void AccountRequests::Register(Text customDeviceId, On onComplete, On onError) {
  const std::string deviceId = customDeviceId.empty() ? Social::UniqueIdentifier() : std::string(customDeviceId);
  SendPost(RequestType::register_, {{"version", Application::Version()}, {"device_id", deviceId}}, onComplete, onError);
}

void AccountRequests::Login(On onComplete, On onError) {
  if (!Credentials::Get("jwt_token").empty()) {
    // As there are no fields, Post::Request doesn't mark this Put as repeatable by the API
    // setting.
    Put(RequestType::login, {}, onComplete, onError);
    return;
  }
  Social::ReportDevice("jwt token = Null");
  // Has the form of a back-end failure, with the status as text. Its `data` isn't "token_expired",
  // so SignIn reports the failure instead of registering again.
  if (onError) onError({.data = "jwt token = Null", .response_type = "401"});
}

void AccountRequests::GetAppConfig(On onComplete, On onError) {
  struct Asker {
    Post::Callback onComplete, onError;
  };
  using Askers = std::vector<Asker>;
  static std::weak_ptr<Askers> present;  // the callers that wait for the app configuration, which is being requested
  // The callbacks made by `tell` own the list, so it expires when the request lets go of them.
  // While an answer is being passed on, the list still exists but is empty, so a callback that
  // asks again starts a new request.
  std::shared_ptr<Askers> askers = present.lock();
  // Sends a new request only if none is running. Otherwise the caller gets the answer of the running one.
  const bool isNew = !askers || askers->empty();
  if (isNew) present = askers = std::make_shared<Askers>();
  askers->push_back({onComplete, onError});
  if (!isNew) return;
  // Makes a callback that passes one reply to the chosen member of the waiting callers. If three
  // have asked, one answer calls three callbacks, in the order of asking. The list is emptied
  // first, so callers who ask meanwhile don't change the loop.
  const auto tell = [askers](Post::Callback Asker::* callback) {
    return [askers, callback](const Post::Respond& reply) {
      for (const Asker& asker : std::exchange(*askers, {})) {
        log::Guard("App configuration", [&] {
          if (asker.*callback) (asker.*callback)(reply);
        });
      }
    };
  };
  Get(RequestType::getConfig, {}, tell(&Asker::onComplete), tell(&Asker::onError));
}

void PeopleRequests::SendFriendNotif(const FriendNotif& notif, On onComplete, On onError, Key key) {
  // Field would send an enumeration as its number, so TextOf converts the type first. The empty
  // braces before the key leave the timeout to the settings.
  SendPost(RequestType::notif,
           {{"client_name", PlayerName()},
            {"friend_id", notif.friendId},
            {"msg", notif.message},
            {"title", notif.title},
            {"push_token", Preferences::GetString("push_token")},
            {"app_icon_url", Preferences::GetString("app_icon_url")},
            {"notif_data", notif.data},
            {"type", TextOf(notif.type)},
            {"vnn_token", notif.vnnToken},
            {"fcm_token", notif.fcmToken},
            {"gift", notif.giftId}},
           onComplete, onError, {}, key);
}

void PeopleRequests::NotifyGame(Text roomId, const std::vector<std::string>& channels, Text password, On onComplete,
                                On onError, Key key) {
  // A field holds a single text, so the channels travel as a JSON list inside a text, and the
  // receiver has to parse that text separately.
  const std::string list = Json(Json::List(channels.begin(), channels.end())).Write();
  SendPost(RequestType::notify_game, {{"room_id", roomId}, {"channels", list}, {"password", password}}, onComplete,
           onError, {}, key);
}

void GameRequests::Auctions(Text action, Text auctionId, int price, int seconds, On onComplete, On onError, Key key) {
  // `vnn_token` is the one saved on this device, whereas SendFriendNotif sends the one in its
  // argument.
  Put(RequestType::auction,
      {{"auction_id", auctionId},
       {"action", action},
       {"bid", price},
       {"client_name", PlayerName()},
       {"vnn_token", Preferences::GetString("vnn_token")},
       {"seconds", seconds}},
      onComplete, onError, {}, key);
}

void GameRequests::Transaction(Text label, Text itemId, int amount, On onComplete, On onError) {
  if (label.empty()) {
    log::Error("Transaction has no token!");
    return;
  }
  SendPost(RequestType::buy, {{"item_id", itemId}, {"purchase_token", label}, {"amount", amount}}, onComplete, onError);
}

void GameRequests::DoDonateAction(int index, int piggyBankShare, Text clientName,
                                  const std::vector<std::string>& players, On onComplete, On onError, Key key) {
  Post::Fields fields = {{"backer", clientName}, {"index", index}, {"piggy_share", piggyBankShare}};
  constexpr const char* names[] = {"p1", "p2", "p3", "p4", "p5", "p6"};
  // Sends all six names every time. With the players A and B, p1 is "A", p2 is "B", and p3 to p6
  // are empty; players after the sixth aren't sent.
  for (std::size_t i = 0; i < std::size(names); ++i) {
    fields.emplace_back(names[i], i < players.size() ? players[i] : "");
  }
  SendPost(RequestType::donate, fields, onComplete, onError, {}, key);
}

void GameRequests::ActionClans(Text action, const ClanFields& fields, On onComplete, On onError, Key key) {
  // Sends the whole record whatever the action is, so members that the caller hasn't set go out
  // with the values they have.
  Put(RequestType::clans,
      {{"action", action},
       {"requested_client_id", fields.requestId},
       {"clan_id", fields.clanId},
       {"donate", fields.donate},
       {"clan_name", fields.clanName},
       {"donate_max", fields.donateMax},
       {"border_index", fields.borderIndex},
       {"flag_index", fields.flagIndex},
       {"max_member", fields.maxMember},
       {"score", fields.score},
       {"loser_clan_id", fields.loserClanId},
       {"loser_id", fields.loserId},
       {"permission", fields.permission},
       {"bio", fields.bio},
       {"min_level", fields.minLevel},
       {"send_admins", fields.sendAdmins},
       {"rules", fields.rules},
       {"stone_index", fields.stoneIndex},
       {"stone_donate", fields.stoneDonate}},
      onComplete, onError, {}, key);
}

void CityRequests::GetSouvenirCity(Text clientId, int cityId, On onComplete, On onError) {
  Post::Fields query = {{"client_id", clientId}};
  // -1 means that no city is chosen, while 0 is sent as an id. Client "ab" and city 7 give
  // "?client_id=ab&city_id=7".
  if (cityId != -1) query.emplace_back("city_id", cityId);
  Get(RequestType::get_souvenir_city, query, onComplete, onError);
}

void CityRequests::UpdateSouvenirCity(int cityId, Text name, Text metaData, Text mapData, On onComplete, On onError,
                                      Key key) {
  // An empty text counts as not given and is left out, so it can't be used to clear a value.
  // `city_id` is present in any case, so the fields are never empty and Post::Request treats this
  // as a repeatable write.
  Post::Fields fields = {{"city_id", cityId}};
  if (!name.empty()) fields.emplace_back("name", name);
  if (!metaData.empty()) fields.emplace_back("meta_data", metaData);
  if (!mapData.empty()) fields.emplace_back("map_data", mapData);
  Put(RequestType::update_souvenir_city, fields, onComplete, onError, {}, key);
}

}  // namespace veloria::requests
