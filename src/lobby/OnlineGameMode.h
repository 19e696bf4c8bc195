#pragma once

#include "base/Words.h"
#include "lobby/MapCard.h"
#include "maps/OnlineGameModeInfo.h"

namespace veloria {

class TournamentBadgeHelper;

// The card of one online map, and the questions between a tap and its tables.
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
  // False while a tap waits for its answers; no other card then reacts.
  static inline bool CanOpenMap = true;

  OnlineMapRecord info;

  Ref<Image> feeType;
  std::vector<Picture> feePictures;  // of coins and of tickets
  Ref<Translation> feeTitle;
  Ref<Object> feeRewardObj;  // all that a game here brings
  Ref<Object> rewardObj, xpObj, cupObj;
  Ref<Object> totalOnlinePlayersParentObj;
  Ref<Text> onlinePlayers;
  Ref<Object> sarasNarasIconObj;
  Ref<Object> voiceObj;
  Ref<TournamentBadgeHelper> tournamentBadge;  // what a game here adds to a running tournament
  Ref<Object> coolDownObj;
  Ref<Text> timerLbl;
  Ref<Object> disableCover;
  Ref<Translation> disableText;

  void OnlineInit(OnlineMapRecord map);
  void SetPlayersCount(int players);
  // Covers the card with a reason, or takes it away.
  void SetDisableCoverReason(DisableReasonType reason, bool canDisable);

  const MapInfo& Map() const override { return *info; }
  int Purse() const override;
  int Price() const override { return info->LeastFee(); }
  bool CanPlay() const override { return CoverReason() == DisableReasonType::None && MapCard::CanPlay(); }
  // A covered card tells it on its cover, too.
  Words Missing() const override;
  void CheckUserEnter() override;
  void ShowState() override;
  // The checks after all questions, then the way to its tables.
  void NewStartMap();

  void Start() override { CanOpenMap = true; }
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  DisableReasonType CoverReason() const;
  void ShowCustomRooms();
  // Nothing is promised that isn't given.
  void ShowPrizes(int tickets, int xp, int cups);
  void ShowTournamentPoints();
  void AskToPlay();
  void StartGame();
  // A duel for the clan: whether the season, the clan and its creator allow it, and then the day's count.
  void CheckClanWar();
  // What the game knows of the clan may be old: it is asked for anew before the player is refused.
  void EnterClanWar(bool isClanNew);
  void RenewClan();
  // Why not; nothing when all is well.
  static std::optional<Words> WarRefusal();

  bool hasCups_ = false;
  // One about the way to the server, one about the event that the map belongs to.
  DisableReasonType connectionReason_ = DisableReasonType::None;
  DisableReasonType eventReason_ = DisableReasonType::None;
};

}  // namespace veloria
