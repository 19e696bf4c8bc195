/*
 * Turns the server's JSON answer about a raffle into a ChallengeWinners. Read parses the text once
 * and hands the two lists to ReadAll, which converts each entry with ReadOne; the player of this
 * device comes as a separate record and goes through ReadOne directly.
 */
#include "rewards/challenges/ChallengeWinners.h"

#include "base/Json.h"
#include "base/Numbers.h"

namespace veloria {

namespace {

ChallengeParticipant ReadOne(const Json& json) {
  ChallengeParticipant one;
  one.VerificationType = static_cast<models::VerificationType>(json.GetOr("VERIFICATION_TYPE", 0));
  one.HaveVipPlus = json.GetOr("VIP", false);
  one.HaveVip = json.GetOr("VIPm", false);
  one.AvatarId = json.GetOr("avatar", 0);
  one.LevelBorder = json.GetOr("boarder", 0);
  one.BorderId = json.GetOr("legendary_boarder", -1);
  one.ClientID = json.GetChecked("client_id", "");
  one.Name = json.GetChecked("name", "");
  if (const Json* cups = json.Find("challenge_rewards"); cups && cups->IsList()) {
    for (const Json& cup : cups->Entries()) one.ChallengeRewardsId.push_back(cup.As<int>());
  }
  // The member names are trophy numbers written as text, with the count as the value: {"12": 3}
  // becomes the pair (12, 3).
  if (const Json* chances = json.Find("challenge_rewards_with_chance"); chances && chances->IsRecord()) {
    for (const auto& [cup, count] : chances->Members()) {
      one.ChallengeRewardsWithChance.emplace_back(ParseNumber<int>(cup), count.As<int>());
    }
  }
  return one;
}

// A missing or null list counts as empty.
std::vector<ChallengeParticipant> ReadAll(const Json* list) {
  std::vector<ChallengeParticipant> all;
  if (!list || list->IsNull()) return all;
  for (const Json& entry : list->Entries()) all.push_back(ReadOne(entry));
  return all;
}

}  // namespace

ChallengeWinners ChallengeWinners::Read(std::string_view text) {
  const Json json = Json::Parse(text);
  ChallengeWinners read{ReadAll(json.Find("participants")), ReadAll(json.Find("winners"))};
  // Without such a record CurrentPlayer stays empty, which differs from a player with default
  // values.
  if (const Json* own = json.Find("current_player"); own && own->IsRecord()) read.CurrentPlayer = ReadOne(*own);
  read.TotalLotteryParticipants = json.GetOr("total_lottery_participants", 0);
  read.TotalParticipants = json.GetOr("total_participants", 0);
  return read;
}

}  // namespace veloria
