#include "social/push/Sentences.h"

#include "maps/MapCatalogue.h"

namespace veloria::push {

namespace {

std::string TableInEnglish(const std::string& name) {
  for (const OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) {
    const Words& table = MapCatalogue::TableName(*map);
    if (table.fa == name) return table.en;
  }
  return name;  // a player has invented this name for their table, so there is no translation
}

}  // namespace

std::string InEnglish(const std::string& text) {
  for (const auto& [sentence, words] : Sentences()) {
    if (auto names = NamesIn(sentence, text)) {
      if (sentence == Sentence::waitsAtTable) names->front() = TableInEnglish(names->front());
      return Fill(words.en, *names);
    }
  }
  return text;
}

}  // namespace veloria::push
