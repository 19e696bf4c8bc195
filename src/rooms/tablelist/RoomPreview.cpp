/*
 * Shows a table's settings in a popup, and runs a callback once the player confirms and has enough
 * tickets. `Open` serves for joining a table, while `OpenOwn` builds on it for making one. Both
 * fill the single window that `Page` returns, so each opening must replace what the last one left.
 */
#include "rooms/tablelist/RoomPreview.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "games/maps/Goal.h"
#include "player/economy/Economy.h"
#include "player/tournament/TournamentManager.h"
#include "rooms/OnlineUIHelper.h"
#include "ui/UIManager.h"
#include "ui/widgets/TournamentBadgeHelper.h"

namespace veloria {

VELORIA_COMPONENT(RoomPreview)

void RoomPreview::Describe(Type& type) {
  VELORIA_FIELDS(RoomPreview, title, fee, winConditionTitle, winCondition, passwordRow, password, reward, xp, cups, cup,
                 tournamentBadge, error, confirmLabel);
  VELORIA_OPERATIONS(RoomPreview, Confirm);
}

RoomPreview& RoomPreview::Page() {
  static Ref<RoomPreview> instance;
  // Built when first needed, below `onlineRooms`, so `OnlineUIHelper` must exist by then.
  if (!instance) instance = BuildPart("tablelist/preview", *OnlineUIHelper::instance->onlineRooms).Get<RoomPreview>();
  return *instance;
}

void RoomPreview::Open(const OnlineGameModeInfo& map, const std::string& name, const std::string& shownPassword,
                       const Words& confirm, std::function<void()> onConfirm) {
  fee_ = map.pay;
  onConfirm_ = std::move(onConfirm);
  // Otherwise, going back from a table to join could call what an earlier `OpenOwn` has left here.
  onBack_ = {};
  title->Set(Words::Same(name));
  fee->text = UIManager::SetNut(map.pay);
  winCondition->text = std::to_string(map.winCondition);
  // Mench shows two numbers: 4 pieces and 2 players give “4 / 2”.
  if (map.mapType == MapType::Mench) {
    winConditionTitle->Set({.fa = "بازیکن / مهره", .en = "Pieces / players"});
    winCondition->text += " / " + std::to_string(map.playersCount);
  } else {
    winConditionTitle->Set(GoalOf(map.Game()));
  }
  passwordRow->SetActive(!shownPassword.empty());
  password->text = shownPassword;
  // Of three players, two are partners and share what all have paid, or the third one gets it alone.
  const bool isForThree = map.isCustom && map.playersCount == 3;
  // With a fee of 100, the three pay 300 together, so the text is “150-300”: half for each
  // partner, or all for the one who plays alone.
  reward->text = isForThree ? UIManager::SetNut(map.pay * 3 / 2) + "-" + UIManager::SetNut(map.pay * 3)
                            : UIManager::SetNut(map.reward);
  xp->text = "+" + UIManager::SetNut(map.expReward);
  cups->SetActive(Economy::CountsCups());
  cup->text = "+" + UIManager::SetNut(map.cupReward);
  tournamentBadge->Init(TournamentBadgeType::PreviewTable,
                        TournamentManager::Points(map.pay, map.tournamentRewardPercent));
  error->GetObject().SetActive(false);
  confirmLabel->Set(confirm);
  UIManager::instance->OpenPopup(GetObject());
}

void RoomPreview::OpenOwn(OnlineGameModeInfo map, const OwnRoom& room, std::function<void()> onBack) {
  const bool isCustom = map.isCustom;
  // Changes only this function's copy of the map. The game manager gets the settings when the
  // player confirms, just before the room is created, so going back leaves them as they were.
  if (isCustom) SetCurrentRoomInfo(map, room.table);
  Open(map, room.name, room.password, {.fa = "ساخت میز", .en = "Make the table"}, [isCustom, room] {
    OnlineGameManager& games = OnlineUIHelper::instance->GetOnline().games;
    if (isCustom) games.SetCurrentRoomInfo(room.table);
    games.CreateRoom(room.name, room.password);
  });
  // Must follow `Open`, which clears `onBack_`.
  onBack_ = std::move(onBack);
}

void RoomPreview::Confirm() {
  // A fee equal to the player's tickets is accepted. If it is higher, the window stays open with
  // the reason, and the callback isn't called.
  if (fee_ > Economy::FreeTickets()) return ShowRefusal(Economy::WhyFewTickets(feeIsTooHigh));
  onConfirm_();
}

void RoomPreview::OnBack() {
  // Closes this window first, so that the callback can open another one.
  UIManager::instance->ClosePopup(GetObject());
  if (onBack_) onBack_();
}

void RoomPreview::ShowRefusal(const Words& why) {
  error->GetObject().SetActive(true);
  error->Set(why);
}

}  // namespace veloria
