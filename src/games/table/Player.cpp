#include "games/table/Player.h"

#include "seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(Player)

void Player::Describe(Type& type) {
  type.Field("index", &Player::index);
  type.Field("basePlayer", &Player::basePlayer);
  type.Field("turn", &Player::turn);
}

}  // namespace veloria
