/*
 * Builds the House through which rooms reach the services: table terms, prizes, clan duels,
 * moderator and writing rights, and gift amounts. The lambdas hold the core by reference, so it
 * must outlive the House. Prizes and duels run in a database transaction, while the check before
 * signing only reads.
 */
#include "server/realtime/HouseOf.h"

#include "server/chat/Messages.h"
#include "server/clans/Wars.h"
#include "server/configuration/Steps.h"
#include "server/players/Gifts.h"
#include "server/players/Players.h"
#include "server/push/Inbox.h"

namespace veloria::server {

namespace {

// As the map has it, or its presets, which the game reads too.
Promise PromiseOf(const configuration::Configuration& configuration, const std::string& map, int rounds) {
  const Json* const presets = configuration.FindGameData(map + "_Config");
  const Json& steps = (presets ? *presets : configuration.GameData("online_maps_data_v2"))["steps"];
  for (const Json& step : steps.Entries()) {
    const auto number = [&](const char* condition) { return configuration::Condition(step, condition, 0); };
    // With presets the name no longer matters and the first step with this number of rounds
    // counts; without them only the name counts and the rounds are ignored. For 5 rounds, presets
    // with winCondition 3 and 5 yield the second one. A preset that lacks the condition counts as
    // 0.
    if (presets ? number("winCondition") != rounds : step["name"] != Json(map)) continue;
    return {number("predictFactor"), number("predict_amount"), number("min_fee"), number("max_fee")};
  }
  return {};
}

// The tickets for a right guess at a table lie in the spectator's inbox, wherever he is by then.
void DeliverPrize(Core& core, const std::string& player, int tickets) {
  // The letter carries the gift's code, so both belong in one transaction: a gift without its
  // letter would never be announced.
  core.database.Transaction([&] {
    const std::string code = players::CreateGift(
        core, {.version = "prediction", .reward = Json::Record{{"ticket", tickets}}, .receiver = player});
    const std::string prize = std::to_string(tickets);
    push::Deliver(core, player,
                  {.type = "gift",
                   .title = {.fa = "پیش‌بینی شما درست بود!", .en = "Your prediction was right!"},
                   .text = {.fa = "جایزهٔ شما " + prize + " بلیت است", .en = "You have won " + prize + " tickets"},
                   .gift = code,
                   .notice = "prediction"});
  });
}

bool Sign(Core& core, const std::string& player, net::TextMap& properties) {
  bool mayWrite = true;
  core.database.Reading([&] {
    // An id without a player counts as not banned, and BanOf isn't asked about it. For a banned
    // player the properties stay untouched.
    mayWrite = !players::Exists(core, player) || !players::BanOf(core, player);
    if (mayWrite) Attest(core, player, properties);
  });
  return mayWrite;
}

bool IsOffered(const Core& core, int amount) {
  // The local copy keeps both iterators in the same list. With amounts 5 and 10, 10 is offered and
  // 7 isn't.
  const Json amounts = core.configuration.Setting("table_donations");
  return std::ranges::find(amounts.Entries(), Json(amount)) != amounts.Entries().end();
}

}  // namespace

House HouseOf(Core& core, VoiceDoor voices) {
  return {
      .voices = std::move(voices),
      .promises = [&core](auto& map, int rounds) { return PromiseOf(core.configuration, map, rounds); },
      .givePrize = [&core](auto& player, int tickets) { DeliverPrize(core, player, tickets); },
      .beginDuel =
          [&core](auto& room, auto& map, auto& players) {
            std::array<bool, 2> claims{};
            core.database.Transaction([&] { claims = clans::BeginDuel(core, room, map, players); });
            return claims;
          },
      .endDuel = [&core](auto& room,
                         auto& players) { core.database.Transaction([&] { clans::EndDuel(core, room, players); }); },
      .isModerator = [&core](auto& player) { return players::IsModerator(core, player); },
      .signs = [&core](auto& player, auto& properties) { return Sign(core, player, properties); },
      .isOffered = [&core](int amount) { return IsOffered(core, amount); },
  };
}

}  // namespace veloria::server
