#include "social/push/Sentences.h"

#include "games/maps/MapCatalogue.h"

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

Words Shown(const std::string& text) {
  for (const auto& [sentence, wording] : Sentences()) {
    if (auto names = NamesIn(sentence, text)) {
      std::string persian = Fill(wording.shown.fa, *names);
      if (sentence == Sentence::waitsAtTable) names->front() = TableInEnglish(names->front());
      return {.fa = std::move(persian), .en = Fill(wording.shown.en, *names)};
    }
  }
  return Words::Same(text);
}

}  // namespace veloria::push
