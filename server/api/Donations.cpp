/*
 * Handles a gift of coins or tickets between two players. The request is checked in full first,
 * then a gift code is created, a letter carries it to the receiver, and the giver's score on the
 * "donate" leaderboard grows. All refusals here come before the code is created, so a refused
 * donation leaves no gift, letter or score behind.
 */
#include "server/api/Features.h"
#include "server/leaderboards/Scores.h"
#include "server/players/Exposed.h"
#include "server/players/Friends.h"
#include "server/players/Gifts.h"
#include "server/players/Players.h"
#include "server/push/Inbox.h"

namespace veloria::server {

namespace {

struct DonationCard {
  // Compared with the request's "type"; a type that matches no card is refused.
  const char* name;
  // Used twice: as the version of the gift and as the type of the letter that brings it.
  const char* letter;
  Words text;  // the message that comes with a gift of coins or tickets if the player who gives it writes none
};
const DonationCard cards[] = {
    {"birthday", "birthday_gift", {.fa = "تولدت مبارک!", .en = "Happy birthday!"}},
    {"profile", "profile_gift", {.fa = "این هدیهٔ من به تو", .en = "This is my gift to you"}},
    {"souvenircity", "souvenircity_gift", {.fa = "شهر قشنگی داری", .en = "You have a lovely city"}}};

// Sends tickets or coins from one player to another, who finds them in their inbox.
Reply SendDonation(const Call& call) {
  const std::string receiver = call.Field("client_id");
  const std::string note = call.Shown("message");
  const std::string kind = call.Field("type");
  const auto card = std::find_if(std::begin(cards), std::end(cards), [&](const auto& one) { return one.name == kind; });
  const int amount = call.fields["amount"].As<int>();
  // The same limit holds for coins and for tickets.
  const int most = call.core.configuration.Setting("max_donate_ticket").As<int>();
  const bool isFair = amount > 0 && amount <= most && receiver != call.player;
  if (card == std::end(cards) || !isFair) throw Refusal(400, "invalid_input");
  players::RequirePlayer(call.core, receiver);
  if (players::HasBlocked(call.core, receiver, call.player)) throw Refusal(403, "blocked");
  // Silenced players can still give, as long as they write no message of their own.
  if (!note.empty()) players::RefuseSilenced(call.core, call.player);
  if (call.core.configuration.IsRude(note)) throw Refusal(400, "is_profanity");

  call.Require(limits::letters);
  constexpr int coins = 2;
  // Only type 2 gives coins; any other number gives tickets. An amount of 5 with type 2 becomes
  // {"coin": 5}.
  const Json reward = Json::Record{{call.Number("donation_type") == coins ? "coin" : "ticket", amount}};
  // The code has to exist before the letter, which carries it.
  const std::string code =
      players::CreateGift(call.core, {.version = card->letter, .reward = reward, .receiver = receiver});
  const std::string name = players::ShownName(call.core, call.player);
  push::Deliver(call.core, receiver,
                {.type = card->letter,
                 .title = {.fa = "هدیه از طرف " + name, .en = "A gift from " + name},
                 .text = note.empty() ? card->text : Words::Same(note),
                 .link = call.player,
                 .gift = code,
                 .sender = call.player});
  // Coins and tickets count alike: 5 of either add 5 points.
  leaderboards::Add(call.core, "donate", call.player, amount);
  return {"ok"};
}

}  // namespace

void AddDonations(Api& api, Core&) { api.Add({{"send_donate_gift/", Method::Post, Access::Player, SendDonation}}); }

}  // namespace veloria::server
