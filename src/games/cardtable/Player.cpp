/*
 * Registers the fields of a seat by name with the engine's type description; id, name and isBot
 * aren't listed, so they don't come in through it.
 */
#include "games/cardtable/Player.h"

#include "engine/draw/Text.h"
#include "rooms/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(Player)

void Player::Describe(Type& type) {
  type.Field("index", &Player::index);
  type.Field("basePlayer", &Player::basePlayer);
  type.Field("turn", &Player::turn);
  type.Field("hand", &Player::hand);
  type.Field("cardPlace", &Player::cardPlace);
  type.Field("kingImage", &Player::kingImage);
  type.Field("tricks", &Player::tricks);
}

}  // namespace veloria
