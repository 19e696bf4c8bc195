#pragma once

#include "lists/PooledList.h"
#include "social/boards/Board.h"
#include "tournament/LeaderboardUtil.h"

namespace veloria {

class BasePlayer;
class HonorCupHelper;
class Image;
class RemoteImage;
class Text;
class Translation;

// A rank in the tournament with all its rewards.
struct TournamentPlace : BoardItem {
  float booster = 0;
  int diamondReward = 0;
  std::string note;  // the text about a reward outside of the game, as "Persian_English"
  LeaderboardCustomReward special;

  bool HasAmounts() const { return coinReward > 0 || ticketReward > 0 || diamondReward > 0; }
  bool HasSpecial() const { return special.rewardType != GiftRewardType::none && !special.rewardValue.empty(); }

  // Reads the ranking's rewards from the server's answer. Throws Error if the answer is invalid.
  static std::vector<TournamentPlace> ReadAll(const std::string& reply);
};

class TournamentMemberHelper : public Component {
 public:
  Ref<Text> playerScoreTxt;
  Ref<Text> playerRankTxt;
  Ref<Image> tournamentImg;
  std::vector<Ref<Object>> rankBackgrounds;  // the backgrounds for the first ranks
  Ref<Object> normalBackground;
  Ref<Object> rewardsBoxParentObj;
  Ref<Object> normalRewardsBoxObj;
  Ref<Text> normalCoinRewardText;  // the amounts of the rewards, each in a row with a picture
  Ref<Text> normalTicketRewardText;
  Ref<Text> normalDiamondRewardText;
  Ref<Translation> noteReward;
  Ref<Object> customRewardObj;
  Ref<Image> customRewardImg;
  Ref<Image> secondRewardImg;
  Ref<Text> customRewardText;
  Ref<HonorCupHelper> honorCup;  // the tournament cup; a tap on it tells what it is for

  void SetData(const TournamentPlace& place);
  static void Describe(Type& type);

 private:
  void SetupCustomReward(const TournamentPlace& place);
};
class TournamentMembersController : public PooledList<TournamentPlace, TournamentMemberHelper, &TournamentPlace::rank> {
};

// The page of the running tournament: its description, the remaining time, and the ranking of the players.
class TournamentPage : public Component {
 public:
  Ref<RemoteImage> banner;
  Ref<Translation> rules;
  Ref<Text> timer;
  Ref<TournamentMembersController> members;
  Ref<TournamentMemberHelper> userLeaderBoardItem;

  void Fill(const std::string& board);

  void Update() override;
  static void Describe(Type& type);

 private:
  int shownSeconds_ = -1;
};

}  // namespace veloria
