/*
 * Adds the places of a card seat to the fields of Player; `hand` alone is not registered as
 * optional.
 */
#include "games/cardtable/CardPlayer.h"

#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(CardPlayer)

void CardPlayer::Describe(Type& type) {
  Player::Describe(type);
  type.Field("hand", &CardPlayer::hand);
  type.OptionalField("cardPlace", &CardPlayer::cardPlace);
  type.OptionalField("kingImage", &CardPlayer::kingImage);
  type.OptionalField("tricks", &CardPlayer::tricks);
}

}  // namespace veloria
