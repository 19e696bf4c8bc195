/*
 * Loads the measured points of a board once for each number of corners and converts them from
 * picture coordinates to squares around the middle.
 */
#include "games/ludo/table/BoardPlan.h"

#include <map>

#include "engine/platform/Assets.h"

namespace veloria {

namespace {

BoardPlan Read(int corners) {
  const Json boards = ReadAsset("ludo/boards.json");
  const float middle = boards["box"].As<float>() / 2;
  const Json& board = boards[std::to_string(corners)];
  const float cell = board["cell"].As<float>();
  const auto read = [&](const char* name) {
    std::vector<Vec3> points;
    for (const Json& point : board[name].Entries()) {
      // With a middle of 50 and a cell of 10, the point (70, 20) becomes x 2 and z 3.
      points.push_back({(point[0].As<float>() - middle) / cell, 0, (middle - point[1].As<float>()) / cell});
    }
    return points;
  };
  return {read("places"), read("yards"), read("lamps")};
}

}  // namespace

const BoardPlan& BoardPlan::For(int corners) {
  static std::map<int, BoardPlan> known;
  const auto found = known.find(corners);
  // References into a map stay valid when further boards are added.
  return found != known.end() ? found->second : known[corners] = Read(corners);
}

}  // namespace veloria
