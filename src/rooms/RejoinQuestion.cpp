#include "rooms/RejoinQuestion.h"

#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"
#include "games/online/core/RejoinRecord.h"
#include "games/table/GameEndPanel.h"
#include "rooms/OnlineUIHelper.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(RejoinQuestion)

void RejoinQuestion::Describe(Type& type) {
  VELORIA_FIELDS(RejoinQuestion, picture, mapName, fee, isGameOver, areFriendsWaiting);
  VELORIA_OPERATIONS(RejoinQuestion, RejoinToOldRoom, GoToFriends);
}

void RejoinQuestion::Ask(const OnlineGameModeInfo& map, std::function<void()> onNo, bool leadsToFriends) {
  map_ = map;
  onNo_ = std::move(onNo);
  leadsToFriends_ = leadsToFriends;
  picture->picture = map.image;
  mapName->Set(map.name);
  // Shows what the player has paid for the interrupted game. Guests of a talk room have paid nothing.
  const int paid = RejoinRecord::IsPaid(RejoinRecord::roomId.Get()) ? RejoinRecord::fee.Get() : 0;
  const std::string number = FormatInteger(paid);
  fee->GetObject().SetActive(paid > 0);
  fee->Set({.fa = "ورودی شما: " + number + (map.coinFee ? " سکه" : " بلیت"),
            .en = "Your entry fee: " + number + (map.coinFee ? " coins" : " tickets")});
  // Asks whether the player wants to go back to their interrupted game. If they are on their way to another table, the
  // question opens at once, over any window; otherwise it waits until gifts and notices are closed.
  const OnlineUIHelper& online = *OnlineUIHelper::instance;
  GetObject().SetParent((onNo_ ? online.onlineCovers : online.onlineRooms).Get(), false);
  GetObject().MoveLast();
  if (!GetObject().IsActive()) Open();
}

void RejoinQuestion::Open() { UIManager::instance->OpenPopup(GetObject()); }

void RejoinQuestion::RejoinToOldRoom(bool rejoin) {
  UIManager::instance->ClosePopup(GetObject());
  if (rejoin) {
    if (isGameOver && leadsToFriends_) GoToFriendsAfterResult();
    return OnlineUIHelper::instance->LongRejoin(map_);
  }
  // Players who give up a talk aren't warned, because they can still return to it from the list of rooms.
  if (map_.mapType == MapType::ZoruZada) return GiveUp();
  // Asks whether the player is sure that they want to give up their interrupted game.
  const Words loss =
      isGameOver ? Words{.fa = "نتیجه و جایزه‌اش را از دست می‌دهید.",
                         .en = "You'll miss the result and its prize."}
                 : Words{.fa = "دیگر نمی‌توانید برگردید.", .en = "You won't be able to go back."};
  const Words question{.fa = loss.fa + "\n" + areYouSure.fa, .en = loss.en + "\n" + areYouSure.en};
  PopupManager::instance->CreatePopup(question, PopupManager::type::Danger, [this](bool isSure) {
    PopupManager::instance->ClosePopup();
    if (isSure) return GiveUp();
    // If the player isn't sure, asks again whether they want to go back to their game, unless it has ended meanwhile or
    // they already sit at another table.
    if (!RejoinRecord::roomId.Get().empty() && !UIManager::instance->IsSitting()) Open();
  });
}

void RejoinQuestion::GoToFriends() {
  UIManager::instance->ClosePopup(GetObject());
  GiveUp();
}

// Lets the player go on to their friends when they leave the result, unless they have chosen another game there.
void RejoinQuestion::GoToFriendsAfterResult() {
  OnlineUIHelper::instance->ReturnAfter(RejoinRecord::roomId.Get(), [go = std::exchange(onNo_, nullptr)] {
    if (!GameEndPanel::IsNextAwaited() && !UIManager::instance->IsOnTheWay()) go();
  });
}

void RejoinQuestion::GiveUp() {
  RejoinRecord::ResetRejoinProperties();
  if (const auto go = std::exchange(onNo_, nullptr)) go();
}

void RejoinQuestion::OnBack() { UIManager::instance->ClosePopup(GetObject()); }

}  // namespace veloria
