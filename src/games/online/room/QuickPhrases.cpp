/*
 * Keeps the ready phrases in one list that is read from the assets at the first call, and picks
 * from it by game or by number.
 */
#include "games/online/room/QuickPhrases.h"

#include "base/FindBy.h"
#include "engine/platform/Assets.h"

namespace veloria {

using models::MapType;

const std::vector<ChatMessageModel>& QuickPhrases() {
  // The list never changes once it is read, so the pointers that the functions below return stay
  // valid. If reading throws, the next call tries again.
  static const std::vector<ChatMessageModel> phrases = [] {
    std::vector<ChatMessageModel> read;
    for (const Json& entry : ReadAsset("settings/QuickPhrases.json").Entries()) {
      ChatMessageModel& phrase = read.emplace_back();
      phrase.id = entry["id"].As<int>();
      phrase.words = ReadWords(entry);
      phrase.isOffered = entry.GetOr("isOffered", true);
      for (const Json& game : entry["games"].Entries()) {
        phrase.mapTypes.push_back(FromName<MapType>(game.As<std::string>()));
      }
    }
    return read;
  }();
  return phrases;
}

std::vector<const ChatMessageModel*> QuickPhrasesFor(MapType mapType, MapType subMapType) {
  if (mapType == MapType::HokmThree) mapType = MapType::Hokm;
  // Only mapType is replaced. subMapType still counts below, so phrases listed for either Mench or
  // MenchClassic fit here.
  if (mapType == MapType::ClanWars && subMapType == MapType::MenchClassic) mapType = MapType::Mench;
  std::vector<const ChatMessageModel*> fitting;
  for (const ChatMessageModel& phrase : QuickPhrases()) {
    const auto fits = [&](MapType game) { return game == mapType || game == subMapType; };
    if (std::ranges::any_of(phrase.mapTypes, fits)) fitting.push_back(&phrase);
  }
  return fitting;
}

const ChatMessageModel* FindQuickPhrase(int id) { return FindBy(QuickPhrases(), &ChatMessageModel::id, id); }

}  // namespace veloria
