/*
 * Answers the requests about clans. Most of the work arrives at one address with an `action` name,
 * which Act looks up in a table of small functions; these read the fields, call the clan code and
 * turn its result into a short answer. Around the action, Act first settles a season that is due
 * and afterwards tells the voice server who belongs to the clans concerned. The requests for the
 * season and for sharing rewards have handlers of their own and don't pass through Act.
 */
#include "server/clans/Clans.h"

#include "server/api/Features.h"
#include "server/clans/Membership.h"
#include "server/clans/Seasons.h"
#include "server/clans/Treasury.h"
#include "server/clans/Wars.h"
#include "server/core/VoiceRights.h"
#include "server/players/Players.h"
#include "server/realtime/RealTime.h"
#include "server/residents/Clans.h"
#include "server/residents/Translation.h"

namespace veloria::server {

namespace clans {

namespace {

DonateGoal AskedGoal(const Call& call) {
  const int index = call.fields["stone_index"].As<int>();
  // Valid indexes run from 0 to goalCount - 1. The check must come before the cast, which would
  // turn other numbers into a goal just as readily.
  if (index < 0 || index >= goalCount) throw Refusal(400, "unknown stone");
  return static_cast<DonateGoal>(index);
}

// Refuses a request that was meant for another clan than the player's: over a bad connection it may arrive long after
// they have changed clans.
void RequireOrdered(const Call& call) {
  const std::string ordered = call.Field("clan_id");
  // A request without `clan_id` passes and counts for the player's present clan. If a gift meant
  // for clan A arrives after the player has moved to clan B, it is refused with 409 instead of
  // going to B.
  const bool isOther = !ordered.empty() && ordered != Require(call.core, call.player).clan;
  if (isOther) throw Refusal(409, "other clan");
}

// Checks that the player may read how a clan's members have done in duels, and returns that clan. Only the clan's
// creator and moderators may read it.
std::string ReportedClan(const Call& call) {
  const std::string clan = call.Field("clan_id");
  const Member reader = Of(call.core, call.player);
  // Being a creator isn't enough: the clan must be the one asked about. A moderator needs no clan
  // at all, which is why the reader is looked up with Of and not with Require.
  if (!(reader.isCreator && reader.clan == clan) && !players::IsModerator(call.core, call.player)) {
    throw Refusal(403, "no permission");
  }
  // The member must belong to the clan now; for somebody who has moved to another clan, the answer
  // is 404.
  if (Of(call.core, call.Field("requested_client_id")).clan != clan) throw Refusal(404, "no member");
  return clan;
}

// Gives a role in the clan to a member or takes it away, as the clan's creator and admins may.
Reply ChangeRole(const Call& call, Role role, bool isGiven, const char* answer) {
  // The caller passes the answer because it doesn't follow from the role: taking away Admin
  // answers "remove", but taking away Dueller answers "remove_dueller".
  SetRole(call.core, call.player, call.Field("requested_client_id"), role, isGiven);
  return {answer};
}

using Action = Reply (*)(const Call& call);

// All actions that a request about clans can ask for, by name. Each acts for the player who is signed in, even if the
// request names another player.
const std::map<std::string, Action, std::less<>> actions = {
    {"get_clans_list",
     [](const Call& call) -> Reply {
       return {residents::Translate(call.core, call.player, List(call.core, call.player)).Write()};
     }},
    {"get_clan_data",
     [](const Call& call) -> Reply {
       Row(call.core, call.Field("clan_id"));
       return {residents::Translate(call.core, call.player, Describe(call.core, call.Field("clan_id"))).Write()};
     }},
    // --- Members ---
    {"create",
     [](const Call& call) -> Reply {
       return {Create(call.core, call.player, call.Field("clan_name"), call.fields["flag_index"].As<int>())};
     }},
    {"send_invite",
     [](const Call& call) -> Reply {
       const std::string answer = Ask(call.core, call.player, call.Field("clan_name"));
       // The answer is already fixed at this point, so it tells how Ask went, not what
       // AdmitApplicants did. If the player's clan changes here, Act notices it when it reads the
       // clan again.
       residents::AdmitApplicants(call.core);
       return {answer};
     }},
    {"sub_member",
     [](const Call& call) -> Reply { return {Admit(call.core, call.player, call.Field("requested_client_id"))}; }},
    {"remove_member",
     [](const Call& call) -> Reply { return {Remove(call.core, call.player, call.Field("requested_client_id"))}; }},
    {"admin", [](const Call& call) { return ChangeRole(call, Role::Admin, true, "admin"); }},
    {"remove_admin", [](const Call& call) { return ChangeRole(call, Role::Admin, false, "remove"); }},
    {"dueller", [](const Call& call) { return ChangeRole(call, Role::Dueller, true, "dueller"); }},
    {"remove_dueller", [](const Call& call) { return ChangeRole(call, Role::Dueller, false, "remove_dueller"); }},
    // --- Settings ---
    {"set_permission",
     [](const Call& call) -> Reply {
       // The permissions arrive as JSON text inside an ordinary field, so they are parsed here.
       SetPermissions(call.core, call.player, Json::Parse(call.Field("permission")));
       return {"permission update"};
     }},
    {"change_bio",
     [](const Call& call) -> Reply {
       SetBio(call.core, call.player, call.Field("bio"));
       return {"bio update"};
     }},
    {"change_rules",
     [](const Call& call) -> Reply {
       SetRules(call.core, call.player, call.Field("rules"));
       return {"rules update"};
     }},
    {"change_clan_state",
     [](const Call& call) -> Reply {
       SwitchState(call.core, call.player);
       return {"state update"};
     }},
    {"change_min_level",
     [](const Call& call) -> Reply {
       SetMinLevel(call.core, call.player, call.fields["min_level"].As<int>());
       return {"level update"};
     }},
    // --- Gifts and stones ---
    {"donate",
     [](const Call& call) -> Reply {
       // This must come before Donate, which isn't told the clan that the request names.
       RequireOrdered(call);
       Donate(call.core, call.player, DonateGoal::Level, call.fields["donate"].As<int>());
       return {"clan donated"};
     }},
    {"stone_donate",
     [](const Call& call) -> Reply {
       RequireOrdered(call);
       const DonateGoal goal = AskedGoal(call);
       // Level shares its enum with the stones, so `stone_index` can name it. Gifts towards the
       // level go through "donate" instead.
       if (goal == DonateGoal::Level) throw Refusal(400, "no stone");
       Donate(call.core, call.player, goal, call.fields["stone_donate"].As<int>());
       return {"clan stone donated"};
     }},
    {"stone_update",
     [](const Call& call) -> Reply {
       Choose(call.core, call.player, AskedGoal(call));
       return {"clan stone update"};
     }},
    {"stone_use",
     [](const Call& call) -> Reply {
       RequireOrdered(call);
       return {std::to_string(UseStone(call.core, call.player, AskedGoal(call)))};
     }},
    {"level_up",
     [](const Call& call) -> Reply {
       LevelUp(call.core, call.player);
       return {"level_up"};
     }},
    // --- Wars ---
    {"session_status",
     [](const Call& call) -> Reply {
       // Act has already settled what was due; this second call is for the season time that it
       // returns. Stages other than Play count as inactive.
       const bool isActive = SettleDue(call.core).stage == SeasonTime::Stage::Play;
       return {
           Json(Json::Record{{"IsActive", isActive}, {"time", configuration::MomentText(call.core.Now())}}).Write()};
     }},
    {"check_limit",
     [](const Call& call) -> Reply {
       if (!Require(call.core, call.player).MayDuel()) throw Refusal(403, "no permission");
       // A reached limit is an ordinary answer, while a missing right to duel is a refusal with
       // 403. "war" makes the same distinction.
       return {CanDuel(call.core, call.player) ? "ok" : "limit"};
     }},
    {"war",
     [](const Call& call) -> Reply {
       if (!Require(call.core, call.player).MayDuel()) throw Refusal(403, "no permission");
       // StartDuel decides for itself whether the duel can begin, so an earlier "ok" from
       // "check_limit" doesn't rule out "limit" here.
       return {StartDuel(call.core, call.player) ? "war" : "limit"};
     }},
    {"win",
     [](const Call& call) -> Reply {
       // The request names just the loser and the score; the winner is the signed-in player.
       WinDuel(call.core, call.player, call.Field("loser_id"), call.Field("loser_clan_id"),
               call.fields["score"].As<int>());
       return {"data update"};
     }},
    {"daily_report",
     [](const Call& call) -> Reply {
       return {DailyReport(call.core, ReportedClan(call), call.Field("requested_client_id")).Write()};
     }},
    {"season_report",
     [](const Call& call) -> Reply {
       const Json report = SeasonReport(call.core, ReportedClan(call), call.Field("requested_client_id"));
       // Without a season the answer is plain text instead of JSON, so whoever reads it must be
       // ready for both.
       return {report.IsNull() ? "no season found" : report.Write()};
     }},
};

// Tells the voice server who belongs to a clan, since that server itself knows nothing of clans.
void TellVoices(Core& core, const std::string& clan) {
  // An empty name stands for a player without a clan, as before "create", so there is no voice
  // channel to update.
  if (clan.empty()) return;
  // The rights are built anew from the present members, so somebody who has left is simply
  // missing. Leaders stand in both sets.
  VoiceRights rights;
  for (const std::string& member : MembersOf(core, clan)) {
    rights.members.insert(member);
    if (Of(core, member).Leads()) rights.leaders.insert(member);
  }
  // The channel's name is the clan's id with a suffix: clan "abc" has the channel "abc-voice".
  RealTime::Of(core).SetVoiceRights(clan + "-voice", rights);
}

Reply Act(const Call& call) {
  const auto action = actions.find(call.Field("action"));
  if (action == actions.end()) throw Refusal(400, "unknown action");
  SettleDue(call.core);  // if a clan season has ended, its ranks and prizes are settled before the request is answered
  // This must be read before the action runs, since the action may take the player out of the
  // clan.
  const std::string before = Of(call.core, call.player).clan;
  Reply reply = action->second(call);
  // The old clan is told even if the player stays in it, because the action may have changed its
  // other members or their roles. A player who creates a clan has an empty `before`, so just the
  // second call has an effect. If the action throws, neither is reached.
  TellVoices(call.core, before);
  if (const std::string now = Of(call.core, call.player).clan; now != before) TellVoices(call.core, now);
  return reply;
}

Reply GetSeason(const Call& call) { return {DescribeSeason(call.core).Write()}; }

Reply Share(const Call& call) {
  ShareReward(call.core, call.player, call.Field("clan_id"), Json::Parse(call.Field("clan_rewards_data")));
  return {"gift ok"};
}

}  // namespace

}  // namespace clans

void AddClans(Api& api, Core& core) {
  clans::Prepare(core);
  clans::PrepareSeasons(core);
  clans::PrepareWars(core);
  // GetSeason uses nothing about the caller, so unlike the other two it doesn't ask for Player
  // access.
  api.Add({{"clans/", Method::Put, Access::Player, clans::Act},
           {"clan_seasons/", Method::Get, Access::Product, clans::GetSeason},
           {"clan_seasons_reward/", Method::Post, Access::Player, clans::Share}});
}

}  // namespace veloria::server
