#pragma once

#include "player/clans/ClanSeason.h"
#include "social/clans/ClanPage.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class Toggle;

// One member's part of the prize that the clan has won in a season.
class ClanSeasonBankMemberObj : public Component {
 public:
  struct Row {
    ClansMember member;
    SeasonShares::Share share;
  };
  Ref<Text> donate, clanScore, coinText, ticketText;

  void SetData(const Row& row);
  void Select();
  static void Describe(Type& type);

 private:
  std::string id_;
};
class ClanSeasonBankList : public PooledList<ClanSeasonBankMemberObj::Row, ClanSeasonBankMemberObj> {};

// The window in which a clan's creator divides the prize of a season among the members.
class ClanSeasonBank : public Component {
 public:
  static inline Ref<ClanSeasonBank> instance;

  Ref<ClanSeasonBankList> members;
  Ref<Text> remainedCoinText, remainedTicketText;

  SeasonShares shares;

  void ShowClanSeasonBank();
  void SelectClanSeasonBankMember(const std::string& id);
  void SubmitAllRewards();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void GenerateClanSeasonRewards();

  // The end date of the clan season whose prize is being shared, for recognising a new season.
  std::int64_t season_ = 0;
};

// A panel in which the clan's creator enters how much of the prize one member gets. Nothing changes until they save it.
class ClanShareEditor : public Component {
 public:
  Ref<Text> rewardCoinText, rewardTicketText, remainedRewardPanelCoinText, remainedRewardPanelTicketText;
  std::vector<Ref<Toggle>> steps;

  void Open(const ClansMember& member, const SeasonShares::Share& share);
  void IncreaseCoinReward();
  void DecreaseCoinReward();
  void IncreaseTicketReward();
  void DecreaseTicketReward();
  void SetRewardX(int val);
  void SetReward();

  static void Describe(Type& type);

 private:
  void Redraw();

  SeasonShares::Share share_;
  int remainCoin_ = 0;
  int remainTicket_ = 0;
  int step_ = 100;
};

}  // namespace veloria
