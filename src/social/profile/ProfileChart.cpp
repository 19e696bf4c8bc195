#include "social/profile/ProfileChart.h"

#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "games/maps/MapCatalogue.h"

namespace veloria {

VELORIA_COMPONENT(ProfileChart)

namespace {

// The ids of game maps whose results stay in the chart even if nobody can play there at the moment. Other closed maps
// are left out.
constexpr std::string_view keptMaps[] = {"Jordan", "Thailand", "Maldives"};

// The names under which the server counts the player's games on this game map. Most maps have only one name, but games
// of Uno have been counted under several ones.
std::vector<std::string> KeysOf(const OnlineGameModeInfo& map) {
  if (map.name.en == "UNO" || map.name.en == "SevenDevils") return {"UNO_V1", "UNO", "SevenDevils"};
  return {map.id};
}

std::vector<MatchRecord> OnlineRecords(const ClientData& data) {
  std::vector<MatchRecord> records;
  for (const OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) {
    if (!map->isEnable && std::ranges::find(keptMaps, map->id) == std::end(keptMaps)) continue;
    int wins = 0, loses = 0;
    for (const std::string& key : KeysOf(*map)) {
      wins += ClientData::CountOf(data.winOnline, key);
      loses += ClientData::CountOf(data.loseOnline, key);
    }
    if (wins + loses < 1) continue;
    records.push_back(GraphHelper::AddMatchData(map->name, wins, loses, map->isCustom, map->mapType));
  }
  return records;
}

std::vector<MatchRecord> OfflineRecords(const ClientData& data) {
  std::vector<MatchRecord> records;
  for (const OfflineMapRecord& map : MapCatalogue::offlineGameModeInfo) {
    const int wins = ClientData::CountOf(data.winOffline, map->id);
    const int loses = ClientData::CountOf(data.loseOffline, map->id);
    if (wins + loses <= 0) continue;
    records.push_back(GraphHelper::AddMatchData(map->name, wins, loses, false, models::MapType::Hokm));
  }
  return records;
}

}  // namespace

void ProfileChart::Describe(Type& type) {
  VELORIA_FIELDS(ProfileChart, isOnline, totalGames, totalWins, totalLoses);
  VELORIA_OPTIONAL_FIELDS(ProfileChart, graph, noContent);
}

void ProfileChart::Fill(const Profile& profile) {
  const std::vector<MatchRecord> records = isOnline ? OnlineRecords(profile.data) : OfflineRecords(profile.data);
  MatchRecord all;
  for (const MatchRecord& record : records) {
    all.games += record.games;
    all.wins += record.wins;
    all.loses += record.loses;
  }
  totalGames->text = FormatInteger(all.games);
  totalWins->text = FormatInteger(all.wins);
  totalLoses->text = FormatInteger(all.loses);
  if (!graph) return;
  noContent->SetActive(records.empty());
  graph->GetObject().SetActive(!records.empty());
  if (!records.empty()) graph->GenerateGraph(records);
}

}  // namespace veloria
