#pragma once

#include "base/Words.h"
#include "lobby/MapCard.h"
#include "maps/OnlineGameModeInfo.h"

namespace veloria {

class TournamentBadgeHelper;

// The card of an online map. Handles all questions between the player's tap and the map's tables.
class OnlineGameMode : public MapCard {
 public:
  enum class DisableReasonType {
    None,
    LowConnection,
    UpdateGame,
    NoSeason,
    NoClan,
    NoClanInfo,
    CantPlay,
    AnotherSeason
  };
  // False while a tap waits for its answers, so that other cards don't react.
  static inline bool CanOpenMap = true;

  OnlineMapRecord info;

  Ref<Image> feeType;
  std::vector<Picture> feePictures;  // the pictures of coins and of tickets
  Ref<Translation> feeTitle;
  Ref<Object> feeRewardObj;  // contains everything that a game on this map brings
  Ref<Object> rewardObj, xpObj, cupObj;
  Ref<Object> totalOnlinePlayersParentObj;
  Ref<Text> onlinePlayers;
  Ref<Object> sarasNarasIconObj;
  Ref<Object> voiceObj;
  Ref<TournamentBadgeHelper> tournamentBadge;  // shows the points for a running tournament
  Ref<Object> coolDownObj;
  Ref<Text> timerLbl;
  Ref<Object> disableCover;
  Ref<Translation> disableText;

  void OnlineInit(OnlineMapRecord map);
  void SetPlayersCount(int players);
  // Covers the map's card with the reason why it is closed, or removes the cover.
  void SetDisableCoverReason(DisableReasonType reason, bool canDisable);

  const MapInfo& Map() const override { return *info; }
  int Purse() const override;
  int Price() const override { return info->LeastFee(); }
  bool CanPlay() const override { return CoverReason() == DisableReasonType::None && MapCard::CanPlay(); }
  // Tells why the player can't enter the map. If the map's card is covered, this is the reason on the cover.
  Words Missing() const override;
  void CheckUserEnter() override;
  void ShowState() override;
  // Makes the last checks after the player has answered all questions, and then goes to the map's tables.
  void NewStartMap();

  void Start() override { CanOpenMap = true; }
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  DisableReasonType CoverReason() const;
  void ShowCustomRooms();
  // Shows the prizes on a map's card, but only those that will be given.
  void ShowPrizes(int tickets, int xp, int cups);
  void ShowTournamentPoints();
  void AskToPlay();
  void StartGame();
  // Checks a duel for the clan: whether the season, the clan and its creator allow it, and how many duels the player
  // has played today.
  void CheckClanWar();
  // Enters a duel between clans. Before the player is refused, their clan is loaded again, because the game's data may
  // be outdated.
  void EnterClanWar(bool isClanNew);
  void RenewClan();
  // Tells why the player can't enter a duel between clans, or gives nothing if they can.
  static std::optional<Words> WarRefusal();

  bool hasCups_ = false;
  // The reasons why the map's card is covered: one because of the connection to the server, and one because of the
  // event to which the map belongs.
  DisableReasonType connectionReason_ = DisableReasonType::None;
  DisableReasonType eventReason_ = DisableReasonType::None;
};

}  // namespace veloria
