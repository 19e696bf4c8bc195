/*
 * Builds the back end's requests for the game's competitions, memberships, rewards and clans. The
 * methods whose names begin with Get read through the helper of that name, while the other inline
 * ones use Put or SendPost, apart from Leaderboard, which also reads. Many take an `action` text
 * that selects the operation within one request type, so the same method can serve quite different
 * purposes. The outcome comes through the callbacks, so code that depends on a change belongs in
 * `onComplete`, not after the call.
 */
#pragma once

#include "services/backend/Requests.h"
#include "services/backend/SocialTypes.h"

namespace veloria::requests {

// Requests about leaderboards, events, memberships, rewards and clans.
struct GameRequests {
  // --- Leaderboards and events ---
  static void Leaderboard(Text name, On onComplete, On onError = {}, Timeout timeout = {}) {
    // With the name "weekly" the request carries the type "weekly"; with an empty name the field
    // is left out altogether, not passed as an empty text.
    Get(RequestType::getLeaderboard, Unless(name.empty(), {"type", name}), onComplete, onError, timeout);
  }
  // The board's name is passed as "leaderboard_name" here, as "type" in Leaderboard and as
  // "lb_name" in Collect_Reward. A field list therefore can't be copied from one of them to
  // another.
  static void LeaderboardSubmitScore(Text leaderboardName, int score, On onComplete, On onError = {},
                                     Timeout timeout = {}, Key key = {}) {
    Put(RequestType::leaderboard_score, {{"leaderboard_name", leaderboardName}, {"score", score}}, onComplete, onError,
        timeout, key);
  }
  static void Collect_Reward(Text boardName, On onComplete, On onError = {}, Key key = {}) {
    Put(RequestType::collectReward, {{"lb_name", boardName}}, onComplete, onError, {}, key);
  }
  static void GetEvents(On onComplete, On onError = {}) { Get(RequestType::getEvents, {}, onComplete, onError); }
  static void JoinEvent(Text eventId, On onComplete, On onError = {}) {
    Put(RequestType::joinEvent, {{"event_id", eventId}}, onComplete, onError);
  }
  static void GetEventData(Text eventId, On onComplete, On onError = {}) {
    // The event is named by "id" here, but by "event_id" in JoinEvent.
    Get(RequestType::getEventData, {{"id", eventId}}, onComplete, onError);
  }

  // --- Tournaments, spin, memberships and auctions ---
  static void Tournament(Text action, Text tournamentId, int price, On onComplete, On onError = {}) {
    Put(RequestType::tournament, {{"tournament_id", tournamentId}, {"action", action}, {"price", price}}, onComplete,
        onError);
  }
  static void DoTournamentBoosterAction(Text action, float duration, float multiplier, On onComplete, On onError = {},
                                        Key key = {}) {
    // This duration is a float that the caller supplies in the server's terms. VIpAction and
    // VerificationAction use the same field name for a whole number of days, so don't take the
    // unit over from them.
    Put(RequestType::action_tournament_booster,
        {{"action", action}, {"duration", duration}, {"multiplier", multiplier}}, onComplete, onError, {}, key);
  }
  static void GetSpin(On onComplete, On onError = {}, Timeout timeout = {}) {
    Get(RequestType::spin, {}, onComplete, onError, timeout);
  }
  static void VIpAction(Text action, int days, VipType type, bool serverSideCheck, On onComplete, On onError = {},
                        Timeout timeout = {}, Key key = {}) {
    // `days` goes out as "duration" without conversion, so 30 days are passed as 30.
    // `serverSideCheck` becomes "check_vip", and the type is handed on as the enum itself, not as
    // a text from TextOf.
    Put(RequestType::vip_action,
        {{"duration", days}, {"type", type}, {"action", action}, {"check_vip", serverSideCheck}}, onComplete, onError,
        timeout, key);
  }
  static void VerificationAction(Text action, int days, VerificationType type, On onComplete, On onError = {},
                                 Timeout timeout = {}, Key key = {}) {
    // The fields match those of VIpAction, except that there is no "check_vip".
    Put(RequestType::verification_action, {{"duration", days}, {"action", action}, {"type", type}}, onComplete, onError,
        timeout, key);
  }
  static void Auctions(Text action, Text auctionId, int price, int seconds, On onComplete, On onError = {},
                       Key key = {});
  static void ActionUserAudience(Text action, Text targetAudience, On onComplete, On onError = {},
                                 Timeout timeout = {}) {
    Put(RequestType::userGroupAudience, {{"target_audience", targetAudience}, {"action", action}}, onComplete, onError,
        timeout);
  }

  // --- Grants and counters ---
  // Tells the server which item the player has received in the game, and how many. `label` names the reason; if it is
  // empty, nothing is sent.
  static void Transaction(Text label, Text itemId, int amount, On onComplete = {}, On onError = {});
  static void AddClientResource(Text resourceName, On onComplete = {}, On onError = {}) {
    // Only the name of the resource is passed, no amount. AddDiamondResource, in contrast, passes
    // a value next to the name.
    Put(RequestType::action_add_resource, {{"resource_name", resourceName}}, onComplete, onError);
  }
  static void AddDiamondResource(Text resourceName, int value, On onComplete = {}, On onError = {},
                                 Timeout timeout = {}, Key key = {}) {
    SendPost(RequestType::action_create_diamond, {{"resource_name", resourceName}, {"value", value}}, onComplete,
             onError, timeout, key);
  }
  static void UpdateGameDataCounter(Text gameDataKey, Text itemId, On onComplete = {}, On onError = {}, Key key = {}) {
    // Two different keys meet here: the field "key" holds `gameDataKey`, which names the counter,
    // while the parameter `key` is handed to the helper apart from the fields. No count is passed,
    // just the counter and the item.
    Put(RequestType::gameData_counter, {{"key", gameDataKey}, {"item", itemId}}, onComplete, onError, {}, key);
  }
  static void DoChallengeProgressAction(ChallengeProgressAction action, Text challengeId, int step, int cup,
                                        int winnerPage = 0, int participantPage = 0, On onComplete = {},
                                        On onError = {}, Key key = {}) {
    // All six fields are filled for whatever action is chosen. A call with step 2, cup 5 and no
    // pages passes winner_page 0 and participant_page 0. The two page numbers are separate, so one
    // list can be turned without the other.
    Put(RequestType::action_challenge_progress,
        {{"action", TextOf(action)},
         {"challenge_id", challengeId},
         {"step", step},
         {"cup_id", cup},
         {"winner_page", winnerPage},
         {"participant_page", participantPage}},
        onComplete, onError, {}, key);
  }
  // `limit` stands before the callbacks, so a caller that wants the answer has to give it:
  // GetGameHistoryAction(20, onComplete). The default serves only calls without callbacks.
  static void GetGameHistoryAction(int limit = 20, On onComplete = {}, On onError = {}) {
    Get(RequestType::game_history_action, {{"limit", limit}}, onComplete, onError);
  }
  static void GetLootBoxData(LootBoxType type, On onComplete, On onError = {}) {
    // The server gets the text that TextOf makes of the type, so a change to that text changes
    // this request.
    Get(RequestType::get_loot_box_data, {{"type", TextOf(type)}}, onComplete, onError);
  }
  // Gives the tickets that a spectator donates to the players of a table, six at most.
  static void DoDonateAction(int index, int piggyBankShare, Text clientName, const std::vector<std::string>& players,
                             On onComplete = {}, On onError = {}, Key key = {});

  // --- Clans ---
  struct ClanFields {
    // Each field has a default, so a caller names just those it needs. Designated initializers
    // must follow the order of declaration: {.clanId = id, .score = 10} compiles, the reverse
    // doesn't, so moving a field can break callers. The texts are std::string, so the struct owns
    // them.
    std::string requestId = {};
    std::string clanId = {};
    // An omitted number goes out as 0, so leaving `donate` out and setting it to 0 give the same
    // request.
    int donate = 0;
    std::string clanName = {};
    int donateMax = 0;
    int borderIndex = 0;
    int flagIndex = 0;
    int maxMember = 0;
    int score = 0;
    std::string loserClanId = {};
    std::string loserId = {};
    std::string permission = {};
    std::string bio = {};
    int minLevel = 0;
    int sendAdmins = 0;
    std::string rules = {};
    // Starts at -1, unlike borderIndex and flagIndex, which start at 0. As unset fields are sent
    // too, this keeps an untouched stone apart from the one with index 0.
    int stoneIndex = -1;
    int stoneDonate = 0;
  };
  // Sends a request about a clan; `action` tells what to do. All fields are sent, even those that the action doesn't
  // need: ActionClans("get_clan_data", {.clanId = id}, ...).
  static void ActionClans(Text action, const ClanFields& fields, On onComplete, On onError = {}, Key key = {});
  static void GetClanSeasons(On onComplete, On onError = {}, Timeout timeout = {}) {
    Get(RequestType::clan_seasons, {}, onComplete, onError, timeout);
  }
  // Shares the prize of a season among the members of a clan. `clanId` is the player's own clan.
  static void CreateSeasonGiftCard(Text clanId, Text rewardsData, On onComplete, On onError = {}, Key key = {}) {
    // The shares come in `rewardsData` as a finished text, which is handed on without being read
    // here.
    SendPost(RequestType::clan_seasons_reward, {{"clan_id", clanId}, {"clan_rewards_data", rewardsData}}, onComplete,
             onError, {}, key);
  }
};

}  // namespace veloria::requests
