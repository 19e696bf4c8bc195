#include "server/players/Gifts.h"

#include "server/api/Features.h"
#include "server/clans/Clans.h"
#include "server/players/Exposed.h"
#include "server/push/Inbox.h"

namespace veloria::server {

namespace {

// Gives a player a gift for the code of the friend who has invited them. A player gets such a gift only once, whatever
// codes they enter.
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
  const Json gift = call.Field("invited") == "true"
                        ? AcceptInvitation(call, code)
                        : players::UseGift(call.core, call.player, code, call.http.Header("idempotency-key"));
  return {gift.IsNull() ? "already owned" : gift.Write()};
}

int Amount(const Json& amount, const Json& most) {
  const int number = amount.As<int>();
  if (number < 0 || number > most.As<int>()) throw Refusal(400, "invalid_amount");
  return number;
}

// Sends a gift code to the inbox of every other member of the player's clan.
Reply GiveToClan(const Call& call, const Json& reward) {
  const std::vector<std::string> members = clans::MembersOf(call.core, clans::Require(call.core, call.player).clan);
  if (members.size() < 2) throw Refusal(409, "nobody_else");
  call.Require(limits::letters);
  const std::string name = players::ShownName(call.core, call.player);
  for (const std::string& member : members) {
    if (member == call.player) continue;
    push::Deliver(
        call.core, member,
        {.type = "gift",
         .title = {.fa = "هدیه برای اکیپ", .en = "A gift for the clan"},
         .text = {.fa = name + " به همهٔ اعضای اکیپ هدیه داده است",
                  .en = name + " has given a gift to everybody in the clan"},
         .gift = players::CreateGift(call.core, {.version = "clan_gift_card", .reward = reward, .receiver = member}),
         .sender = call.player});
  }
  return {"clan gift send success"};
}

// Creates the gift code for a gift card that a player has bought.
Reply CreateCard(const Call& call) {
  constexpr int longestVip = 365;
  const Json wanted = Json::Parse(call.Field("custom_gifts"));
  const configuration::Configuration& configuration = call.core.configuration;
  const Json reward = Json::Record{{"coin", Amount(wanted["coin"], configuration.Setting("max_total_coin"))},
                                   {"ticket", Amount(wanted["ticket"], configuration.Setting("max_total_ticket"))},
                                   {"vip", Amount(wanted["vip"], longestVip)}};
  const auto isNothing = [](const auto& part) { return part.second == Json(0); };
  if (std::ranges::all_of(reward.Members(), isNothing)) throw Refusal(400, "invalid_input");
  if (call.Field("is_clan_gift") == "True") return GiveToClan(call, reward);
  call.Require(limits::letters);
  return {players::CreateGift(call.core, {.version = "gift_card", .reward = reward})};
}

// Creates the gift codes that everybody can use, as the file `gifts.json` lists them. Codes that have been removed from
// the file stop working.
void CreateCommonGifts(Core& core) {
  players::EndGifts(core, "common");
  for (const Json& gift : core.configuration.File("gifts.json")["codes"].Entries()) {
    players::CreateGift(
        core, {.version = "common", .reward = gift["reward"], .uses = 0, .level = gift.GetChecked("level", 0)},
        gift["code"].As<std::string>());
  }
}

}  // namespace

void AddGifts(Api& api, Core& core) {
  players::PrepareGifts(core);
  CreateCommonGifts(core);
  api.Add({{"gift/", Method::Put, Access::Player, UseCode}, {"giftCard/", Method::Post, Access::Player, CreateCard}});
}

}  // namespace veloria::server
