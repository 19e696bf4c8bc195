/*
 * Carries out what a clan costs or gives: founding it, donating, using a stone and sharing the
 * season's prize. The public methods pack the details into a JSON record and hand it to Trades
 * under a name; the functions registered at the start under that name send the request and handle
 * its answer. They take the details from that record. Tickets are taken only after an answer that
 * confirms the purchase or gift, and the clans are then loaded again.
 */
#include "player/clans/ClanPurse.h"

#include "base/AtStart.h"
#include "player/OwnId.h"
#include "player/clans/ClanForm.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/UserAudienceManager.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/backend/Social.h"

namespace veloria {

namespace {

using Callback = Post::Callback;

// Pay takes this same amount, so what a trade holds and what it finally costs can't differ.
int Held(const Json& what) { return what["tickets"].As<int>(); }

// The upload comes last, so that the tickets have already been taken when the profile is saved.
void Pay(const Json& what, const char* sink, const char* type, const char* item) {
  const int tickets = Held(what);
  Economy::DecreaseTicket(tickets, sink);
  GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, GameAnalyticsCurrencyType::Ticket, static_cast<float>(tickets),
                                      type, item);
  ProfileUpload::SaveOnline();
}

// Loads the clans again after a purchase or a gift, so that all pages show its outcome, however late it comes.
void ShowOutcome(const Json&, const std::string&) { Clans::Load(); }

// Loads the clan again after the services have refused to share the prize: a member may have left, or the season may
// have changed.
void ShareAgain(const Json&) {
  Clans::Load([](bool) {
    const MemberData* const me = Clans::Me();
    // Asks the creator again only if the fresh data still show them in that role and the prize as
    // not received. A player who is no longer in the clan has no entry, so the pointer may be
    // null.
    if (me && me->isCreator && !Clans::Own().seasonRewardReceived) ClanPurse::notShared.Invoke();
  });
}

void AskFound(const Json& what, const std::string& key, Callback onDone, Callback onError) {
  // A new clan has no id to name yet, so the founder's own id is sent in that field.
  const ClanForm form{
      .clanId = OwnId(), .clanName = what["name"].As<std::string>(), .flagIndex = what["flag"].As<int>()};
  SendClanForm("create", form, onDone, onError, key);
}

// Other answers than "clan created" cost nothing, but still reach the listeners as they are. After
// a refusal the listeners get an empty text instead. Payment comes before the event, so listeners
// find the tickets already taken.
void PayFounding(const Json& what, const std::string& answer) {
  if (answer == "clan created") Pay(what, "CreateClan", "Clan", "Create");
  ShowOutcome(what, answer);
  ClanPurse::founded.Invoke(answer);
}

// The clan comes from the record and not from Clans::Own(), so the gift goes to the clan for which
// it was made, even if the player has changed clans since. The server is told the credited amount,
// which may be twice the tickets that the player pays.
void AskDonate(const Json& what, const std::string& key, Callback onDone, Callback onError) {
  const int goal = what["goal"].As<int>();
  const int credited = what["credited"].As<int>();
  ClanForm form{.requestId = OwnId(), .clanId = what["clan"].As<std::string>()};
  // Goal 0 is a gift to the clan itself; other goals are the index of the stone that gets the
  // tickets.
  if (goal == 0) {
    form.donate = credited;
  } else {
    form.stoneIndex = goal;
    form.stoneDonate = credited;
  }
  SendClanForm(goal == 0 ? "donate" : "stone_donate", form, onDone, onError, key);
}

void PayGift(const Json& what, const std::string& answer) {
  constexpr int muchGiven = 100;
  if (answer == "clan donated") {
    // Counts the tickets paid, not those credited: 60 tickets that were doubled to 120 don't reach
    // the limit of 100.
    if (Held(what) >= muchGiven) UserAudienceManager::SetUserGroup(UserAudienceManager::GroupType::clan_donater);
    Pay(what, "DonateClan", "Clan", "Clan_Donate");
  } else if (answer == "clan stone donated") {
    Pay(what, "DonateClan", "Clan", "Stone_Donate");
  }
  ShowOutcome(what, answer);
}

void AskStone(const Json& what, const std::string& key, Callback onDone, Callback onError) {
  const ClanForm form{
      .requestId = OwnId(), .clanId = what["clan"].As<std::string>(), .stoneIndex = what["stone"].As<int>()};
  SendClanForm("stone_use", form, onDone, onError, key);
}

// The names here must be the same as those passed to Trades::Make below. Trades for stones and
// shares have no tickets in their record, so they set no held amount.
VELORIA_AT_START {
  Trades::Register("clan_found", {.ask = AskFound,
                                  .done = PayFounding,
                                  .refused = [](const Json&) { ClanPurse::founded.Invoke(""); },
                                  .isSingle = true,
                                  .held = Held});
  Trades::Register("clan_donate", {.ask = AskDonate,
                                   .done = PayGift,
                                   .refused =
                                       [](const Json&) {
                                         Clans::Load();
                                         ClanPurse::notGiven.Invoke();
                                       },
                                   .held = Held});
  Trades::Register("clan_stone", {.ask = AskStone, .done = ShowOutcome, .isSingle = true});
  Trades::Register("clan_share", {.ask =
                                      [](const Json& what, const std::string& key, Callback onDone, Callback onError) {
                                        // The shares are already JSON text in the record, because
                                        // Share writes them out before it makes the trade.
                                        Social::CreateSeasonGiftCard(what["clan"].As<std::string>(),
                                                                     what["shares"].As<std::string>(), onDone, onError,
                                                                     key);
                                      },
                                  .done = ShowOutcome,
                                  .refused = ShareAgain,
                                  .isSingle = true});
}

}  // namespace

void ClanPurse::Found(const std::string& name, int flag, int price, Told told) {
  // The price is stored as "tickets", the key that Held reads.
  Trades::Make("clan_found", Json::Record{{"name", name}, {"flag", flag}, {"tickets", price}}, std::move(told));
}

void ClanPurse::Donate(DonateGoal goal, int tickets, int credited, Told told) {
  Trades::Make("clan_donate",
               Json::Record{{"clan", Clans::Own().clanId},
                            {"goal", static_cast<int>(goal)},
                            {"tickets", tickets},
                            {"credited", credited}},
               std::move(told));
}

void ClanPurse::UseStone(DonateGoal kind, Told told) {
  Trades::Make("clan_stone", Json::Record{{"clan", Clans::Own().clanId}, {"stone", static_cast<int>(kind)}},
               std::move(told));
}

void ClanPurse::Share(const Json& shares, Told told) {
  Trades::Make("clan_share", Json::Record{{"clan", Clans::Own().clanId}, {"shares", shares.Write()}}, std::move(told));
}

// Doubles a gift only if the whole doubled amount fits under the target; it is never doubled in
// part. With 40 of 100 donated, 30 tickets count as 60 and reach the target exactly. With 41
// donated they would reach 101, so they count as 30.
int ClanPurse::Credited(int tickets, int donated, int target, bool isDoubled) {
  // Widened before the multiplication, because twice a large int could overflow before the
  // comparison.
  const bool fits = std::int64_t{tickets} * 2 + donated <= target;
  return isDoubled && fits ? tickets * 2 : tickets;
}

}  // namespace veloria
