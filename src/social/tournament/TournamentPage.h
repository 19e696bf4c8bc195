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

// A place of the tournament with all that it wins.
struct TournamentPlace : BoardItem {
  float booster = 0;
  int diamondReward = 0;
  std::string note;  // a reward outside of the game, as "Persian_English"
  LeaderboardCustomReward special;

  bool HasAmounts() const { return coinReward > 0 || ticketReward > 0 || diamondReward > 0; }
  bool HasSpecial() const { return special.rewardType != GiftRewardType::none && !special.rewardValue.empty(); }

  // Reads the places of the ranking from the back end's answer. Throws Error when that is impossible.
  static std::vector<TournamentPlace> ReadAll(const std::string& reply);
};

class TournamentMemberHelper : public Component {
 public:
  Ref<Text> playerScoreTxt;
  Ref<Text> playerRankTxt;
  Ref<Image> tournamentImg;
  std::vector<Ref<Object>> rankBackgrounds;  // the backgrounds of the first places
  Ref<Object> normalBackground;
  Ref<Object> rewardsBoxParentObj;
  Ref<Object> normalRewardsBoxObj;
  Ref<Text> normalCoinRewardText;  // the amounts of the rewards, each in a line with a picture
  Ref<Text> normalTicketRewardText;
  Ref<Text> normalDiamondRewardText;
  Ref<Translation> noteReward;
  Ref<Object> customRewardObj;
  Ref<Image> customRewardImg;
  Ref<Image> secondRewardImg;
  Ref<Text> customRewardText;
  Ref<HonorCupHelper> honorCup;  // a tap on a cup tells what it is for

  void SetData(const TournamentPlace& place);
  static void Describe(Type& type);

 private:
  void SetupCustomReward(const TournamentPlace& place);
};
class TournamentMembersController : public PooledList<TournamentPlace, TournamentMemberHelper, &TournamentPlace::rank> {
};

// The running tournament: what it is about, how long it lasts, and who stands on which place.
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
