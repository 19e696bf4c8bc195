#pragma once

#include "player/tournament/LeaderboardUtil.h"
#include "social/boards/Board.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class BasePlayer;
class HonorCupHelper;
class Image;
class RemoteImage;
class Text;
class Translation;

// One rank of the tournament, with the player who has it now and the rewards for it.
struct TournamentPlace : BoardItem {
  float booster = 0;
  int diamondReward = 0;
  std::string note;  // a text about a reward that isn't part of the game, in the form "Persian_English"
  LeaderboardCustomReward special;

  bool HasAmounts() const { return coinReward > 0 || ticketReward > 0 || diamondReward > 0; }
  bool HasSpecial() const { return special.rewardType != GiftRewardType::none && !special.rewardValue.empty(); }

  // Reads all ranks of the tournament and their rewards from the server's answer. Throws Error if the answer is
  // invalid.
  static std::vector<TournamentPlace> ReadAll(const std::string& reply);
};

class TournamentMemberHelper : public Component {
 public:
  Ref<Text> playerScoreTxt;
  Ref<Text> playerRankTxt;
  Ref<Image> tournamentImg;
  // In the tournament's ranking: the special backgrounds of the rows for the first ranks.
  std::vector<Ref<Object>> rankBackgrounds;
  Ref<Object> normalBackground;
  Ref<Object> rewardsBoxParentObj;
  Ref<Object> normalRewardsBoxObj;
  // The labels with the amounts of coins, tickets and diamonds that a player wins with this rank of the tournament.
  Ref<Text> normalCoinRewardText;
  Ref<Text> normalTicketRewardText;
  Ref<Text> normalDiamondRewardText;
  Ref<Translation> noteReward;
  Ref<Object> customRewardObj;
  Ref<Image> customRewardImage;
  Ref<Image> secondRewardImage;
  Ref<Text> customRewardText;
  Ref<HonorCupHelper> honorCup;  // the honour cup for this rank of the tournament; a tap on it explains the cup

  void SetData(const TournamentPlace& place);
  static void Describe(Type& type);

 private:
  void SetupCustomReward(const TournamentPlace& place);
};
class TournamentMemberList : public PooledList<TournamentPlace, TournamentMemberHelper, &TournamentPlace::rank> {};

// The page of the running tournament: its description, the remaining time, and the ranking of the players.
class TournamentPage : public Component {
 public:
  Ref<RemoteImage> banner;
  Ref<Translation> rules;
  Ref<Text> timer;
  Ref<TournamentMemberList> members;
  Ref<TournamentMemberHelper> userLeaderBoardItem;

  void Fill(const std::string& board);

  void Update() override;
  static void Describe(Type& type);

 private:
  int shownSeconds_ = -1;
};

}  // namespace veloria
