/*
 * Counts the player's rolls by number, and the hits made by their pieces.
 */
#include "games/ludo/table/LudoDeeds.h"

#include "games/progression/Deeds.h"

namespace veloria {

void CountLudo(const rules::ludo::Events& events) {
  bool isMine = false;
  for (const rules::ludo::Event& event : events) {
    if (const auto* rolled = std::get_if<rules::ludo::Rolled>(&event); rolled && rolled->seat == 0) {
      Deeds::Count("roll_" + std::to_string(rolled->value));
    }
    // A kick is credited to the seat that moved last before it, so the events must be in order.
    if (const auto* moved = std::get_if<rules::ludo::NutMoved>(&event)) isMine = moved->seat == 0;
    if (std::holds_alternative<rules::ludo::NutKicked>(event) && isMine) Deeds::Count("hit_nut");
  }
}

}  // namespace veloria
