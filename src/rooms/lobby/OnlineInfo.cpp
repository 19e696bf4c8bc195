/*
 * Shows one of two popups, about the online players or about the ping, and hides it when its
 * animation has run its length. The numbers are read from `OnlineDoor` at the moment of the tap
 * and stay as they are while the popup is open. Opening, stepping back and disabling all go
 * through `OnDisable`, which ends the running routine and hides both popups.
 */
#include "rooms/lobby/OnlineInfo.h"

#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/ui/Translation.h"
#include "games/maps/OnlineDoor.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(OnlineInfo)

void OnlineInfo::Describe(Type& type) {
  VELORIA_FIELDS(OnlineInfo, onlinePlayersInfoPopup, onlinePlayersInfoPopupText, pingInfoPopup);
  VELORIA_OPERATIONS(OnlineInfo, OnClickOnlinePlayersInOnlineMenu, OnClickPingInOnlineMenu);
}

void OnlineInfo::SetOnlinePlayerInfoPopupText() {
  const models::CounterResponse& counters = OnlineDoor::counters;
  const std::string players = std::to_string(counters.allPlayers);
  const std::string rooms = std::to_string(counters.allRooms);
  const std::string inChat = std::to_string(counters.chatSubscribers);
  // With 120 players and 45 in the chat, 75 are at tables. If the counters disagree, such as 40
  // and 45, the result is 0 instead of -5.
  const std::string inRooms = std::to_string(std::max(0, counters.allPlayers - counters.chatSubscribers));
  onlinePlayersInfoPopupText->Set(
      {.fa = "<size=30>تعداد کل بازیکنان آنلاین: " + players + "</size>\nتعداد کل میزهای آنلاین: " + rooms +
             "\nتعداد بازیکنان آنلاین حاضر در میزها: " + inRooms + "\nتعداد بازیکنان آنلاین حاضر در چت: " + inChat,
       .en = "<size=30>All online players: " + players + "</size>\nAll online tables: " + rooms +
             "\nOnline players at tables: " + inRooms + "\nOnline players in the chat: " + inChat});
}

void OnlineInfo::OnClickOnlinePlayersInOnlineMenu() {
  // A tap while the popup is open does nothing, so it doesn't start the display again.
  if (onlinePlayersInfoPopup->IsActive()) return;
  SetOnlinePlayerInfoPopupText();
  showing_ = StartRoutine(Show(onlinePlayersInfoPopup));
}

void OnlineInfo::OnClickPingInOnlineMenu() {
  if (!pingInfoPopup->IsActive()) showing_ = StartRoutine(Show(pingInfoPopup));
}

bool OnlineInfo::StepBack() {
  // This must be read before `OnDisable` hides both popups, or the answer would be false every
  // time.
  const bool isOpen = onlinePlayersInfoPopup->IsActive() || pingInfoPopup->IsActive();
  OnDisable();
  return isOpen;
}

Routine OnlineInfo::Show(Ref<Object> popup) {
  OnDisable();
  popup->SetActive(true);
  co_await Seconds(popup->Get<Animation>().Length());
  AudioManager::instance->PlayBackAudioEffect(AudioManager::instance->back);
  popup->SetActive(false);
}

void OnlineInfo::OnDisable() {
  // The routine is stopped as well as the popups hidden. Otherwise it would wake up later, play
  // its sound, and hide a popup that may have been opened again since.
  showing_.Stop();
  onlinePlayersInfoPopup->SetActive(false);
  pingInfoPopup->SetActive(false);
}

}  // namespace veloria
