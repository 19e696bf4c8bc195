#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

#include "models/room/RoomRoundData.h"

namespace veloria::models {
namespace {

// The record of a full hand of Hokm: 13 tricks of four cards.
RoomRoundData FullRound() {
  const std::string players[] = {"5f1c2a90b7", "5f1c2a90c1", "bot_7KQ2", "5f1c2a91d4"};
  RoomRoundData round{.round = 3,
                      .currentSymbol = "Pik",
                      .teamARoundScore = 1,
                      .teamBRoundScore = 1,
                      .teamASetScore = 7,
                      .teamBSetScore = 6,
                      .hakemPlayerId = players[0]};
  for (std::uint8_t card = 0; card < 52; ++card) {
    round.playCards.push_back({.playedAs = players[card % 4],
                               .playedBy = nullptr,
                               .nextPlayer = players[(card + 1) % 4],
                               .cardIndex = static_cast<std::uint8_t>(card * 7 % 52),
                               .setIndex = static_cast<std::uint8_t>(card / 4),
                               .roundIndex = 3});
  }
  return round;
}

// Measures how long it takes to write the record of a hand of Hokm as JSON text and to read it back.
void Models(benchmark::State& state) {
  const RoomRoundData round = FullRound();
  for (auto _ : state) benchmark::DoNotOptimize(FromJson<RoomRoundData>(ToString(round)));
  if (!(FromJson<RoomRoundData>(ToString(round)) == round)) state.SkipWithError("the record changed on its way");
}
BENCHMARK(Models)->Name("RoundRecord/models");

// Measures only the parsing and writing of a record's JSON text, without turning it into the game's own data. This
// shows what the text format alone costs.
void JsonTree(benchmark::State& state) {
  const auto tree = nlohmann::ordered_json::parse(ToString(FullRound()));
  for (auto _ : state) benchmark::DoNotOptimize(nlohmann::ordered_json::parse(tree.dump()));
}
BENCHMARK(JsonTree)->Name("RoundRecord/json_tree");

}  // namespace
}  // namespace veloria::models
