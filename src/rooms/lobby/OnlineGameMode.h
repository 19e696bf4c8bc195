#pragma once

#include "base/Words.h"
#include "games/maps/OnlineGameModeInfo.h"
#include "rooms/lobby/MapCard.h"

namespace veloria {

class TournamentBadgeHelper;

// The card by which the list of maps shows an online map. After a tap it asks the player all necessary questions, and
// then leads to the map's tables.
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
  // Whether the player may tap a map's card. False while an earlier tap still waits for the player's or the server's
  // answer.
  static inline bool CanOpenMap = true;

  OnlineMapRecord info;

  Ref<Image> feeType;
  // The icons for coins and for tickets, one of which stands beside the map's entry fee.
  std::vector<Picture> feePictures;
  Ref<Translation> feeTitle;
  Ref<Object> feeRewardObj;  // the part of the map's card that shows the entry fee and the prizes
  Ref<Object> rewardObj, xpObj, cupObj;
  Ref<Object> totalOnlinePlayersParentObj;
  Ref<Text> onlinePlayers;
  Ref<Object> sarasNarasIconObj;
  Ref<Object> voiceObj;
  Ref<TournamentBadgeHelper> tournamentBadge;  // shows how many tournament points the player can win on this map
  Ref<Object> coolDownObj;
  Ref<Text> timerLbl;
  Ref<Object> disableCover;
  Ref<Translation> disableText;

  void OnlineInit(OnlineMapRecord map);
  void SetPlayersCount(int players);
  // Covers the map's card with the reason why it is closed, or removes the cover.
  void SetDisableCoverReason(DisableReasonType reason, bool canDisable);

  const MapInfo& Map() const override { return *info; }
  int Balance() const override;
  int Price() const override { return info->LeastFee(); }
  bool CanPlay() const override { return CoverReason() == DisableReasonType::None && MapCard::CanPlay(); }
  // Tells why the player can't enter the map. If the map's card is covered, this is the reason on the cover.
  Words Missing() const override;
  void CheckUserEnter() override;
  void ShowState() override;
  // Checks whether the map is open and the player may enter it. If so, looks for a table there; otherwise tells the
  // player the reason.
  void NewStartMap();

  void Start() override { CanOpenMap = true; }
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  DisableReasonType CoverReason() const;
  void ShowCustomRooms();
  // Shows the prizes for the winner on the map's card. Prizes of 0 are hidden.
  void ShowPrizes(int tickets, int xp, int cups);
  void ShowTournamentPoints();
  // Asks whether the player really wants to play here, unless they have just said so: `wasAsked` tells whether the
  // rules were offered to them.
  void AskToPlay(bool wasAsked);
  void StartGame();
  // Asks the server whether clans compete at the moment. If they do, lets the player enter a duel for their clan.
  void CheckClanWar();
  // Lets the player enter a duel for their clan if they are allowed to. Before refusing, loads the clan's data again,
  // because they may be outdated.
  void EnterClanWar(bool isClanNew);
  void RenewClan();
  // Returns the reason why the player may not enter a duel for their clan, or nothing if they may.
  static std::optional<Words> WarRefusal();

  bool hasCups_ = false;
  // The reasons why players can't enter this map now, if there are any: a problem with the connection to the server,
  // and an event that isn't running. If both apply, the lobby shows only the problem with the connection.
  DisableReasonType connectionReason_ = DisableReasonType::None;
  DisableReasonType eventReason_ = DisableReasonType::None;
};

}  // namespace veloria
