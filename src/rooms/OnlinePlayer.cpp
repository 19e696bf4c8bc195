/*
 * Switches one place of a waiting room between a seated person and an empty sign: Seat and Free
 * each show one and hide the other.
 */
#include "rooms/OnlinePlayer.h"

#include "engine/animation/Animation.h"
#include "rooms/OnlineUIHelper.h"
#include "seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(OnlinePlayer)

void OnlinePlayer::Describe(Type& type) {
  type.Field("avatarPlace", &OnlinePlayer::avatarPlace);
  type.Field("basePlayer", &OnlinePlayer::basePlayer);
  type.Operation("OnClickRemove", &OnlinePlayer::OnClickRemove);
}

void OnlinePlayer::Seat(const RoomView::WaitingSeat& seat) {
  Object& person = basePlayer->GetObject();
  // Has to be read before the person is activated below. Free hides the person but keeps playerId,
  // so a player who returns to the same place still counts as new.
  const bool isNew = !person.IsActive() || basePlayer->playerId != seat.player->playerId;
  basePlayer->PlayerSetup(*seat.player,
                          {.particles = true, .remove = seat.canRemove, .name = false, .creator = seat.isCreator});
  GetObject().SetActive(true);
  avatarPlace->SetActive(false);
  person.SetActive(true);
  if (isNew) person.Get<Animation>().Play();
}

void OnlinePlayer::Free() {
  GetObject().SetActive(true);
  avatarPlace->SetActive(true);
  basePlayer->GetObject().SetActive(false);
}

void OnlinePlayer::OnClickRemove() {
  // Changes nothing on the screen here; the person stays visible until Free or Seat is called.
  OnlineUIHelper::instance->GetOnline().calls.SendRemovePlayerFromWaitPanel(basePlayer->playerId);
}

}  // namespace veloria
