#include "games/cardtable/CardFaces.h"

#include "engine/platform/Preferences.h"

namespace veloria {

CardDeck StandardDeck() { return {.face = &CardFace, .skin = Preferences::GetInt("CardIndex")}; }

}  // namespace veloria
