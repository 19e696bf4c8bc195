/*
 * Adds the fields of a card seat to those that `Player` describes, three of them as optional.
 */
#include "games/table/cards/CardPlayer.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(CardPlayer)

void CardPlayer::Describe(Type& type) {
  Player::Describe(type);
  VELORIA_FIELDS(CardPlayer, hand);
  VELORIA_OPTIONAL_FIELDS(CardPlayer, cardPlace, kingImage, tricks);
}

}  // namespace veloria
