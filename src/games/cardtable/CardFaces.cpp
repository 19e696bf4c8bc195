#include "games/cardtable/CardFaces.h"

#include "engine/platform/Preferences.h"

namespace veloria {

CardDeck StandardDeck(const char* chosenSkin) { return {.face = &CardFace, .skin = Preferences::GetInt(chosenSkin)}; }

}  // namespace veloria
