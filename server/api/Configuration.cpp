/*
 * Serves the game's configuration, the server's time and the rule texts, and checks a text for
 * rude words. The configuration is put together from settings, challenges and the state of the
 * chat, while the other handlers answer straight from their call. AddConfiguration ties each
 * handler to its path and to the access it needs.
 */
#include "models/backend/Replies.h"
#include "server/api/Features.h"
#include "server/auctions/Auctions.h"
#include "server/challenges/Course.h"
#include "server/chat/Closing.h"

namespace veloria::server {

namespace {

Reply GetConfiguration(const Call& call) {
  Core& core = call.core;
  const std::int64_t now = core.Now();
  // These are the values that the answer depends on. The spaces keep them apart: without them,
  // time 12 with 3 changes and time 1 with 23 changes would both read "123".
  const std::string facts =
      std::to_string(now) + " " + std::to_string(core.configuration.Changes()) + " " + chat::Closed(core);
  std::string answer = core.application.For(facts, [&] {
    // Due auctions are settled before the configuration is read.
    auctions::SettleDue(core);
    Json application = core.configuration.Application(now);
    // The challenges go in as JSON text inside the outer JSON, not as a nested record.
    application.Set("game_event_challenge_data", challenges::ChallengesAt(core, now).Write());
    chat::MarkClosed(core, application);
    return Api::Wrap(200, {application.Write()}).body;
  });
  // Api::Wrap has already been applied to this text, so the reply is marked to keep it from being
  // wrapped twice.
  return {.data = std::move(answer), .isWrapped = true};
}

Reply ServerTime(const Call& call) { return {configuration::DateText(call.core.Now())}; }

Reply GameRules(const Call& call) { return {call.core.configuration.Rules("game_rules")}; }
Reply GeneralClanRules(const Call& call) { return {call.core.configuration.Rules("clan_rules")}; }
Reply VoiceRoomRules(const Call& call) { return {call.core.configuration.Rules("daro_rize_rules")}; }

Reply CheckProfanity(const Call& call) {
  return {ToString(models::ProfanityCheckResponse{.isProfanity = call.core.configuration.IsRude(call.Field("text"))})};
}

}  // namespace

void AddConfiguration(Api& api, Core&) {
  api.Add({{"sync/", Method::Get, Access::Product, GetConfiguration},
           {"serverTime/", Method::Get, Access::Public, ServerTime},
           {"game_rules/", Method::Get, Access::Public, GameRules},
           {"clan_rules/", Method::Get, Access::Public, GeneralClanRules},
           {"daro_rize_rules/", Method::Get, Access::Public, VoiceRoomRules},
           {"check_profanity/", Method::Post, Access::Player, CheckProfanity}});
}

}  // namespace veloria::server
