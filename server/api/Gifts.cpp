#include "server/players/Gifts.h"

#include "server/api/Features.h"
#include "server/leaderboards/Scores.h"
#include "server/players/Exposed.h"
#include "server/players/Friends.h"
#include "server/players/Players.h"
#include "server/push/Inbox.h"

namespace veloria::server {

namespace {

// What a newcomer gets for naming the one who invited him, which he can do once.
Json AcceptInvitation(const Call& call, const std::string& code) {
  const Json inviter = call.core.database.First("SELECT id FROM players WHERE invite_code = ?", {code});
  if (inviter.IsNull() || inviter["id"] == Json(call.player)) throw Refusal(404, "wrong code");
  const bool isFirst =
      !call.core.database
           .Query("UPDATE players SET invited = 1 WHERE id = ? AND invited = 0 RETURNING id", {call.player})
           .empty();
  if (!isFirst) return {};
  return Json::Record{{"version", "invitation"},
                      {"data", Json::Record{{"coin", call.core.configuration.Setting("referral_coin_reward")}}}};
}

Reply UseCode(const Call& call) {
  const std::string code = call.Field("gift_id");
  const Json gift =
      call.Field("invited") == "true" ? AcceptInvitation(call, code) : players::UseGift(call.core, call.player, code);
  return {gift.IsNull() ? "already owned" : gift.Write()};
}

int Amount(const Json& amount, const Json& most) {
  const int number = amount.As<int>();
  if (number < 0 || number > most.As<int>()) throw Refusal(400, "invalid_amount");
  return number;
}

// A code that a player bought for somebody.
Reply CreateCard(const Call& call) {
  constexpr int longestVip = 365;
  if (call.Field("is_clan_gift") == "True") throw Refusal(404, "no_clan");
  const Json wanted = Json::Parse(call.Field("custom_gifts"));
  const configuration::Configuration& configuration = call.core.configuration;
  const Json reward = Json::Record{{"coin", Amount(wanted["coin"], configuration.Setting("max_total_coin"))},
                                   {"ticket", Amount(wanted["ticket"], configuration.Setting("max_total_ticket"))},
                                   {"vip", Amount(wanted["vip"], longestVip)}};
  return {players::CreateGift(call.core, {.version = "gift_card", .reward = reward})};
}

struct DonationCard {
  const char* name;
  const char* letter;
  const char* text;  // when the giver writes nothing
};
constexpr DonationCard cards[] = {{"birthday", "birthday_gift", "تولدت مبارک!"},
                                  {"profile", "profile_gift", "این هدیه من به تو"},
                                  {"souvenircity", "souvenircity_gift", "شهرت را دوست دارم"}};

// Tickets or coins from one player to another, who finds them in his inbox.
Reply SendDonation(const Call& call) {
  const std::string receiver = call.Field("client_id");
  const std::string note = call.Field("message");
  const std::string kind = call.Field("type");
  const auto card = std::find_if(std::begin(cards), std::end(cards), [&](const auto& one) { return one.name == kind; });
  const int amount = Amount(call.fields["amount"], call.core.configuration.Setting("max_donate_ticket"));
  if (card == std::end(cards) || amount == 0 || receiver == call.player) throw Refusal(400, "invalid_input");
  players::RequirePlayer(call.core, receiver);
  if (players::HasBlocked(call.core, receiver, call.player)) throw Refusal(403, "blocked");
  if (call.core.configuration.IsRude(note)) throw Refusal(400, "is_profanity");

  constexpr int coins = 2;
  const Json reward = Json::Record{{call.Number("donation_type") == coins ? "coin" : "ticket", amount}};
  const std::string code =
      players::CreateGift(call.core, {.version = card->letter, .reward = reward, .receiver = receiver});
  const std::string name = players::Text(players::Exposure(call.core, players::Row(call.core, call.player)), "name");
  push::Deliver(call.core, receiver,
                {.type = card->letter,
                 .title = "هدیه از طرف " + name,
                 .text = note.empty() ? card->text : note,
                 .link = call.player,
                 .gift = code});
  leaderboards::Add(call.core, "donate", call.player, amount);
  return {"ok"};
}

}  // namespace

void AddGifts(Api& api, Core& core) {
  players::PrepareGifts(core);
  api.Add({{"gift/", Method::Put, Access::Player, UseCode},
           {"giftCard/", Method::Post, Access::Player, CreateCard},
           {"send_donate_gift/", Method::Post, Access::Player, SendDonation}});
}

}  // namespace veloria::server
