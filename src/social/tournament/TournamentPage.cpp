/*
 * Turns the server's board text into the rows of the tournament page. TournamentPlace::ReadAll
 * joins each entry of the board with the rewards at the same position in other lists, and
 * TournamentMemberHelper::SetData shows one such place. TournamentPage::Fill feeds the list and
 * the player's own row from the same text, while Update keeps the countdown current.
 */
#include "social/tournament/TournamentPage.h"

#include "base/Json.h"
#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/text/RemainingTime.h"
#include "engine/ui/Language.h"
#include "engine/ui/Translation.h"
#include "player/tournament/TournamentManager.h"
#include "rewards/HonorChamberManager.h"
#include "rewards/HonorCupHelper.h"
#include "rewards/RewardLook.h"
#include "ui/pictures/RemoteImage.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(TournamentMemberHelper)
VELORIA_COMPONENT(TournamentMemberList)
VELORIA_COMPONENT(TournamentPage)

namespace {

// A reward list may be missing or shorter than the board. With a list of 3 amounts, place 2 gets
// the last one and place 3 gets the fallback.
template <typename T>
T At(const Json& reply, const char* list, std::size_t place, T fallback) {
  const Json* values = reply.Find(list);
  return values && place < values->Size() ? (*values)[place].As<T>() : fallback;
}

// Shows how much of a reward the player gets, beside the picture of the reward. If the amount is 0, both are hidden.
void ShowAmount(const Ref<Text>& label, int amount) {
  label->GetObject().Parent()->SetActive(amount > 0);
  label->text = FormatInteger(amount);
}

}  // namespace

std::vector<TournamentPlace> TournamentPlace::ReadAll(const std::string& reply) {
  const Json json = Json::Parse(reply);
  const auto specials = LeaderboardUtil::GetLeaderBoardCustomRewards(json);
  std::vector<TournamentPlace> places;
  for (BoardItem& item : Board::Read(reply).items) {
    // The size before the new place is added is its index, which ties the board entry to its data,
    // diamonds, note and special reward. So the items of Board::Read must have the same order as
    // "board" in the JSON.
    const std::size_t place = places.size();
    TournamentPlace& added = places.emplace_back();
    static_cast<BoardItem&>(added) = std::move(item);
    const Json& data = json["board"][place]["data"];
    added.booster = data.IsRecord() ? data.GetOr("tournament_booster_multiplier", 0.0f) : 0;
    added.diamondReward = At(json, "diamond_reward_list", place, 0);
    added.note = At(json, "reward_notes", place, std::string());
    if (place < specials.size()) added.special = specials[place].value_or(LeaderboardCustomReward());
  }
  return places;
}

// --- One place ---

void TournamentMemberHelper::Describe(Type& type) {
  VELORIA_FIELDS(TournamentMemberHelper, playerScoreTxt, playerRankTxt, tournamentImg, rankBackgrounds,
                 normalBackground, rewardsBoxParentObj, normalRewardsBoxObj, normalCoinRewardText,
                 normalTicketRewardText, normalDiamondRewardText, noteReward, customRewardObj, customRewardImage,
                 secondRewardImage, customRewardText, honorCup);
}

void TournamentMemberHelper::SetData(const TournamentPlace& place) {
  const BoardPlayer& player = place.player;
  GetObject().Get<BasePlayer>().PlayerSetup(
      player.Seat(), {.vip = player.vip, .vipm = player.vipm, .tournamentBooster = place.booster});
  tournamentImg->picture = TournamentManager::BadgeIcon();
  playerScoreTxt->text = FormatInteger(place.score);
  playerRankTxt->text = std::to_string(place.rank + 1);
  // Ranks count from 0, so rank 0 is written as "1" above. With 3 special backgrounds, ranks 0 to
  // 2 get one each and rank 3 gets the normal one. A negative rank becomes a huge number here and
  // gets the normal one too.
  const auto rank = static_cast<std::size_t>(place.rank);
  for (std::size_t i = 0; i < rankBackgrounds.size(); ++i) rankBackgrounds[i]->SetActive(i == rank);
  normalBackground->SetActive(rank >= rankBackgrounds.size());

  rewardsBoxParentObj->SetActive(place.HasAmounts() || place.HasSpecial() || !place.note.empty());
  // A note goes before the amounts: if there is one, their box stays hidden even when coins are
  // won.
  normalRewardsBoxObj->SetActive(place.note.empty() && place.HasAmounts());
  noteReward->GetObject().SetActive(!place.note.empty());
  // Takes the text before the first underscore and the text after the last one. Without an
  // underscore, find gives npos and rfind + 1 wraps round to 0, so both languages get the whole
  // note.
  noteReward->Set(
      {.fa = place.note.substr(0, place.note.find('_')), .en = place.note.substr(place.note.rfind('_') + 1)});
  ShowAmount(normalCoinRewardText, place.coinReward);
  ShowAmount(normalTicketRewardText, place.ticketReward);
  ShowAmount(normalDiamondRewardText, place.diamondReward);
  SetupCustomReward(place);
}

void TournamentMemberHelper::SetupCustomReward(const TournamentPlace& place) {
  customRewardObj->SetActive(place.HasSpecial());
  if (!place.HasSpecial()) return;
  const bool isCup = place.special.rewardType == GiftRewardType::chamber_cup;
  // For a reward of another kind the cup is set to an empty one, so that a row that is filled
  // again doesn't keep its earlier cup.
  honorCup->Init(isCup ? HonorChamberManager::CupOf(IntegerOrNone(place.special.rewardValue)) : AssetBundlePack::Cup());
  const RewardLook look = RewardLook::Of({place.special.rewardType, place.special.rewardValue});
  look.ShowIn(*customRewardImage);
  secondRewardImage->picture = look.second;
  secondRewardImage->GetObject().SetActive(static_cast<bool>(look.second));
  customRewardText->text = look.text;
  customRewardText->GetObject().SetActive(!look.text.empty());
}

// --- The page ---

void TournamentPage::Describe(Type& type) {
  VELORIA_FIELDS(TournamentPage, banner, rules, timer, members, userLeaderBoardItem);
}

void TournamentPage::Fill(const std::string& board) {
  banner->Show(Present(TournamentManager::mainPanelImageUrl));
  rules->Set(TournamentManager::rulesText);
  members->LoadData(TournamentPlace::ReadAll(board));
  userLeaderBoardItem->SetData({Board::Read(board).Own("tournament")});
}

void TournamentPage::Update() {
  constexpr int late = 60;
  const int seconds = TournamentManager::SecondsLeft();
  if (std::exchange(shownSeconds_, seconds) == seconds) return;
  timer->text = GetTimeInString(seconds);
  // The colour changes in the last minute: 60 seconds still has the usual one, 59 the warning one.
  timer->color = seconds < late ? Color::Hex(0xFF9AA0) : Color::Hex(0xFFE9A8);
}

}  // namespace veloria
