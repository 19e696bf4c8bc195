#pragma once

#include "games/fourstones/rules/Capture.h"
#include "games/rules/Trump.h"
#include "games/uno/rules/Card.h"
#include "models/room/Types.h"

// Converts the suits and colors of cards between the games' rules and the records that are stored and sent. Both use
// numbers for them, but different ones, so a plain cast would give the wrong suit.
namespace veloria::records {

models::KhalType KhalOf(rules::Trump trump);
models::KhalType KhalOf(rules::Suit suit);
// Reads the trump from a recorded suit (khal). Returns nothing if the record names no trump, or if the trump is still
// to be chosen.
std::optional<rules::Trump> TrumpOf(models::KhalType khal);
// Reads a suit from a record. Returns nothing if the record names no suit, for example because the hand is played
// without trumps.
std::optional<rules::Suit> SuitOf(models::KhalType khal);

models::UnoColorType ColorTypeOf(rules::uno::Color color);
std::optional<rules::uno::Color> ColorOf(models::UnoColorType color);

models::StoneType StoneTypeOf(rules::fourstones::Stone stone);

}  // namespace veloria::records
