#pragma once

#include "models/room/Types.h"
#include "rules/Trump.h"
#include "rules/fourstones/Capture.h"
#include "rules/uno/Card.h"

// How records name what the rules name too. Both number their suits and colors, each in its own way: never cast.
namespace veloria::records {

models::KhalType KhalOf(rules::Trump trump);
models::KhalType KhalOf(rules::Suit suit);
// Nothing for a khal that stands for none, or for one yet to be chosen.
std::optional<rules::Trump> TrumpOf(models::KhalType khal);
// Nothing also for the modes without trumps.
std::optional<rules::Suit> SuitOf(models::KhalType khal);

models::UnoColorType ColorTypeOf(rules::uno::Color color);
std::optional<rules::uno::Color> ColorOf(models::UnoColorType color);

models::StoneType StoneTypeOf(rules::fourstones::Stone stone);

}  // namespace veloria::records
