#include "rooms/WaitingPlayer.h"

#include "engine/animation/Animation.h"
#include "rooms/OnlineUIHelper.h"
#include "seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(WaitingPlayer)

void WaitingPlayer::Describe(Type& type) {
  type.Field("avatarPlace", &WaitingPlayer::avatarPlace);
  type.Field("basePlayer", &WaitingPlayer::basePlayer);
  type.Operation("OnClickRemove", &WaitingPlayer::OnClickRemove);
}

void WaitingPlayer::Seat(const RoomView::WaitingSeat& seat) {
  Object& person = basePlayer->GetObject();
  const bool isNew = !person.IsActive() || basePlayer->playerId != seat.player->playerId;
  basePlayer->PlayerSetup(*seat.player,
                          {.particles = true, .remove = seat.canRemove, .name = false, .creator = seat.isCreator});
  GetObject().SetActive(true);
  avatarPlace->SetActive(false);
  person.SetActive(true);
  if (isNew) person.Get<Animation>().Play();
}

void WaitingPlayer::Free() {
  GetObject().SetActive(true);
  avatarPlace->SetActive(true);
  basePlayer->GetObject().SetActive(false);
}

void WaitingPlayer::OnClickRemove() {
  OnlineUIHelper::instance->GetOnline().calls.SendRemovePlayerFromWaitPanel(basePlayer->playerId);
}

}  // namespace veloria
