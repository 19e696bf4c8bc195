/*
 * Registers a place at the table as a component with its scene fields.
 */
#include "games/table/Player.h"

#include "engine/Describe.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(Player)

void Player::Describe(Type& type) { VELORIA_FIELDS(Player, index, basePlayer, turn); }

}  // namespace veloria
