#pragma once

#include "models/room/Types.h"
#include "rules/Trump.h"
#include "rules/fourstones/Capture.h"
#include "rules/uno/Card.h"

// Converts suits and colors between rules and records. Both number them, but differently, so a cast would be wrong.
namespace veloria::records {

models::KhalType KhalOf(rules::Trump trump);
models::KhalType KhalOf(rules::Suit suit);
// Converts a recorded symbol (khal) to a trump. Gives nothing if it names no trump, or one that is still to be chosen.
std::optional<rules::Trump> TrumpOf(models::KhalType khal);
// Converts a recorded symbol (khal) to a suit. Gives nothing in the same cases as `TrumpOf`, and for the modes without
// trumps.
std::optional<rules::Suit> SuitOf(models::KhalType khal);

models::UnoColorType ColorTypeOf(rules::uno::Color color);
std::optional<rules::uno::Color> ColorOf(models::UnoColorType color);

models::StoneType StoneTypeOf(rules::fourstones::Stone stone);

}  // namespace veloria::records
