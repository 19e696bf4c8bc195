#pragma once

#include <vector>

#include "base/Words.h"
#include "models/room/Types.h"

namespace veloria {

// A phrase that players say at the table with one tap. Its number is what travels.
struct ChatMessageModel {
  int id = 0;
  std::vector<models::MapType> mapTypes;  // the games in which it makes sense
  Words words;
};

// All of them, from assets/settings/QuickPhrases.json.
const std::vector<ChatMessageModel>& QuickPhrases();
// Those of one game, by its map's type and variant.
std::vector<const ChatMessageModel*> QuickPhrasesFor(models::MapType mapType, models::MapType subMapType);
// Null for a number that no phrase has: others may send what they like.
const ChatMessageModel* FindQuickPhrase(int id);

}  // namespace veloria
