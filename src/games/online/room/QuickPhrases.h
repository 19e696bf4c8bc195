#pragma once

#include <vector>

#include "base/Words.h"
#include "models/room/Types.h"

namespace veloria {

// A ready phrase, such as a greeting, that players say at the table with one tap. Only the phrase's number is sent.
struct ChatMessageModel {
  int id = 0;
  std::vector<models::MapType> mapTypes;  // the games in which players can say this ready phrase with one tap
  Words words;
  bool isOffered = true;  // whether players can say this phrase; others are only said by residents
};

// All ready phrases that players can say at the table, from assets/settings/QuickPhrases.json.
const std::vector<ChatMessageModel>& QuickPhrases();
// The ready phrases that are said in a game of this type and variant.
std::vector<const ChatMessageModel*> QuickPhrasesFor(models::MapType mapType, models::MapType subMapType);
// Finds the ready phrase with this number. Returns null if there is none, because another player's device may send any
// number.
const ChatMessageModel* FindQuickPhrase(int id);

}  // namespace veloria
