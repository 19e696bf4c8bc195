/*
 * Handles gifts of souvenirs between players, the catalogue, and the list of what a player owns.
 * SendSouvenir checks a purchase against the current offer, gives the souvenir to the receiver and
 * delivers a letter. ApplySouvenir searches the inbox for such a letter before it names a giver.
 */
#include "server/players/Souvenirs.h"

#include "server/api/Features.h"
#include "server/leaderboards/Scores.h"
#include "server/players/Exposed.h"
#include "server/players/Friends.h"
#include "server/players/Players.h"
#include "server/push/Inbox.h"

namespace veloria::server {

namespace {

// Gives a player the souvenir that came as a gift. The souvenir names its giver only if the player's inbox really holds
// a gift from them.
Reply ApplySouvenir(const Call& call) {
  const std::string sender = call.Field("client_id");
  // The join also demands that the link is the id of an existing player. Without a matching letter
  // the request isn't refused; the souvenir is given with an empty giver.
  const Json letter = call.core.database.First(
      "SELECT 1 FROM inbox JOIN players ON players.id = inbox.link"
      " WHERE player = ? AND link = ? AND type IN ('souvenir_gift', 'souvenircity_gift')",
      {call.player, sender});
  call.Require(limits::souvenirs);
  players::GiveSouvenir(call.core, call.player,
                        {.item = call.fields["item_id"].As<int>(),
                         .giver = letter.IsNull() ? "" : sender,
                         .isAnonymous = call.Number("anonymous") == 1});
  return {"ok"};
}

// Sells a souvenir that one player buys for another, who gets a letter and a copy of their own.
Reply SendSouvenir(const Call& call) {
  const std::string receiver = call.Field("client_id");
  const int item = call.fields["item_id"].As<int>();
  const bool isAnonymous = call.Number("anonymous") == 1;
  players::RequirePlayer(call.core, receiver);
  const players::SouvenirOffer offer = players::OfferOf(call.core, item);
  // The client sends the price that it showed. If the offer has another price or price type by
  // now, the purchase is refused.
  const bool isPaid = call.Number("price") == offer.price && call.Number("price_type") == offer.priceType;
  if (!isPaid || receiver == call.player) throw Refusal(400, "invalid_input");
  if (players::HasBlocked(call.core, receiver, call.player)) throw Refusal(403, "blocked");
  if (offer.left <= 0) throw Refusal(409, "sold_out");
  // Comes after the other checks, so a purchase refused by them never reaches the limit.
  call.Require(limits::souvenirs);
  // The letter and the score follow only once this has succeeded; if it throws, neither is made.
  players::GiveSouvenir(call.core, receiver, {.item = item, .giver = call.player, .isAnonymous = isAnonymous});
  const Words name = isAnonymous ? Words{.fa = "ناشناس", .en = "an anonymous player"}
                                 : Words::Same(players::ShownName(call.core, call.player));
  // ApplySouvenir searches for this `type`, so the two must stay the same. For an anonymous gift
  // the title and `link` leave out the buyer, while `sender` is set either way.
  push::Deliver(call.core, receiver,
                {.type = "souvenir_gift",
                 .title = {.fa = "یک یادگاری از " + name.fa, .en = "A souvenir from " + name.en},
                 .text = {.fa = "حالا در پروفایل شماست", .en = "It is in your profile now"},
                 .link = isAnonymous ? "" : call.player,
                 .sender = call.player});
  // Counts one for each purchase, whatever the price.
  leaderboards::Add(call.core, "souvenir_buyers", call.player, 1);
  return {"ok"};
}

Reply GetCatalogue(const Call& call) { return {players::SouvenirCatalogue(call.core).Write()}; }

Reply GetSouvenirs(const Call& call) {
  const std::string owner = call.http.Query("client_id");
  // Text that doesn't begin with a number, or is empty, gives page 0.
  const int page = std::atoi(call.http.Query("page").c_str());
  // Without "client_id", players see their own souvenirs. The asking player is passed along in
  // both cases.
  return {players::Souvenirs(call.core, owner.empty() ? call.player : owner, call.player, page).Write()};
}

}  // namespace

void AddSouvenirs(Api& api, Core& core) {
  players::PrepareSouvenirs(core);
  api.Add({{"apply_souvenor/", Method::Post, Access::Player, ApplySouvenir},
           {"send_souvenir/", Method::Post, Access::Player, SendSouvenir},
           {"get_souvenir/", Method::Get, Access::Player, GetCatalogue},
           {"get_client_souvenirs/", Method::Get, Access::Player, GetSouvenirs}});
}

}  // namespace veloria::server
