#pragma once

#include <vector>

#include "base/Words.h"
#include "models/room/Types.h"

namespace veloria {

// A phrase that players say at the table with one tap. Only its number is sent.
struct ChatMessageModel {
  int id = 0;
  std::vector<models::MapType> mapTypes;  // the games in which this phrase can be said
  Words words;
};

// All ready phrases that players can say at the table, from assets/settings/QuickPhrases.json.
const std::vector<ChatMessageModel>& QuickPhrases();
// The ready phrases for one game, by its map's type and variant.
std::vector<const ChatMessageModel*> QuickPhrasesFor(models::MapType mapType, models::MapType subMapType);
// The phrase with this number. Null when there is none, because other players' devices may send any number.
const ChatMessageModel* FindQuickPhrase(int id);

}  // namespace veloria
