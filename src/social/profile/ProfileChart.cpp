#include "social/profile/ProfileChart.h"

#include "base/Json.h"
#include "engine/draw/Text.h"
#include "maps/MapCatalogue.h"

namespace veloria {

VELORIA_COMPONENT(ProfileChart)

namespace {

// The maps that the counts name, under the names that the catalogue knows.
std::vector<MatchRecord> OnlineRecords(const ClientData& data) {
  std::vector<MatchRecord> records;
  for (const models::Text& games : {data.winOnline, data.loseOnline}) {
    if (games.empty()) continue;
    for (const auto& [mode, count] : Json::Parse(games).Members()) {
      if (std::ranges::find(records, mode, &MatchRecord::nameEn) != records.end()) continue;
      const int wins = ClientData::CountOf(data.winOnline, mode);
      const int loses = ClientData::CountOf(data.loseOnline, mode);
      if (wins + loses < 1) continue;
      records.push_back(GraphHelper::AddMatchData(mode, mode, wins, loses, false, models::MapType::Hokm));
    }
  }
  return records;
}

std::vector<MatchRecord> OfflineRecords(const ClientData& data) {
  std::vector<MatchRecord> records;
  for (const OfflineMapRecord& map : MapCatalogue::offlineGameModeInfo) {
    const int wins = ClientData::CountOf(data.winOffline, map->id);
    const int loses = ClientData::CountOf(data.loseOffline, map->id);
    if (wins + loses <= 0) continue;
    records.push_back(GraphHelper::AddMatchData(map->id, map->nameFa, wins, loses, false, models::MapType::Hokm));
  }
  return records;
}

}  // namespace

void ProfileChart::Describe(Type& type) {
  type.Field("isOnline", &ProfileChart::isOnline);
  type.Field("totalGames", &ProfileChart::totalGames);
  type.Field("totalWins", &ProfileChart::totalWins);
  type.Field("totalLoses", &ProfileChart::totalLoses);
  type.OptionalField("graph", &ProfileChart::graph);
  type.OptionalField("noContent", &ProfileChart::noContent);
}

void ProfileChart::Fill(const Profile& profile) {
  const std::vector<MatchRecord> records = isOnline ? OnlineRecords(profile.data) : OfflineRecords(profile.data);
  MatchRecord all;
  for (const MatchRecord& record : records) {
    all.games += record.games;
    all.wins += record.wins;
    all.loses += record.loses;
  }
  totalGames->text = std::to_string(all.games);
  totalWins->text = std::to_string(all.wins);
  totalLoses->text = std::to_string(all.loses);
  if (!graph) return;
  noContent->SetActive(records.empty());
  graph->GetObject().SetActive(!records.empty());
  if (!records.empty()) graph->GenerateGraph(records);
}

}  // namespace veloria
