/*
 * Switches a place in the waiting room between two looks, the empty avatar place and a seated
 * player, of which Seat and Free show one and hide the other. Seat also keeps the name and the
 * kind of player, from which OnClickRemove later decides whether to ask first and what to say.
 */
#include "rooms/WaitingPlayer.h"

#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/animation/DecorationPace.h"
#include "games/online/core/PresentRoom.h"
#include "rooms/OnlineUIHelper.h"
#include "ui/popups/PopupManager.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(WaitingPlayer)

void WaitingPlayer::Describe(Type& type) {
  VELORIA_FIELDS(WaitingPlayer, avatarPlace, basePlayer);
  VELORIA_OPERATIONS(WaitingPlayer, OnClickRemove);
}

void WaitingPlayer::Seat(const RoomView::WaitingSeat& seat) {
  Object& person = basePlayer->GetObject();
  name_ = seat.player->name;
  // Must be worked out before the person is activated below. The entrance animation then plays for
  // a newcomer or after Free, but not when Seat repeats the same player.
  const bool isNew = !person.IsActive() || basePlayer->playerId != seat.player->playerId;
  basePlayer->PlayerSetup(*seat.player,
                          {.particles = true, .remove = seat.canRemove, .name = false, .creator = seat.isCreator});
  basePlayer->ShowBot(seat.isBot);
  isNameless_ = seat.player->playerType == models::OnlinePlayerType::Bot;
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

// A free seat never comes to rest as other ornaments do, because players who wait would think that the game hangs.
void WaitingPlayer::Update() {
  if (avatarPlace->IsActive()) DecorationPace::Wake();
}

void WaitingPlayer::OnClickRemove() {
  // Copies the id now, so the request still names the player asked about if this place changes
  // hands while the question is open.
  const auto remove = [id = basePlayer->playerId] {
    OnlineUIHelper::instance->GetOnline().calls.SendRemovePlayerFromWaitPanel(id);
  };
  if (isNameless_) return remove();
  // Asks the room's creator whether they really want to send the player away, because that player can't come back.
  Words question{.fa = "آیا می‌خواهید " + name_ + " را از این میز بیرون کنید؟",
                 .en = "Do you want to send " + name_ + " away from this table?"};
  // The record may be absent; then the question goes without the remark about partners.
  const auto* const table = PresentRoom::records.Find<models::RoomMetaData>();
  if (table && table->playersCount == 4 && table->ludoGameType != models::LudoGameType::AllPlayerOpponents) {
    question.fa += "\nیار شما نخستین دوستی است که با دعوتتان می‌آید.";
    question.en += "\nYour partner is the first friend who comes at your call.";
  }
  PopupManager::Ask(question, remove, PopupManager::type::Danger);
}

}  // namespace veloria
