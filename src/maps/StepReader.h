#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/Words.h"
#include "maps/MapInfo.h"
#include "settings/Challenge.h"

namespace veloria {

// Takes the values of one step of the catalogue. What it doesn't name stays as it is; what can't be read is logged and
// stays too.
class StepReader {
 public:
  explicit StepReader(const Challenge::Step& step) : step_(step) {}

  // The step's name up to its first "_".
  std::string Id() const { return step_.name.substr(0, step_.name.find('_')); }
  // Throws Error when it is no whole number.
  int Price() const;
  // Whether this version of the game is one that the step is meant for.
  bool IsForThisVersion() const;

  void Read(std::string_view key, std::string& value) const;
  void Read(std::string_view key, int& value) const;
  void Read(std::string_view key, double& value) const;
  void Read(std::string_view key, float& value) const;
  // Only 1 means yes.
  void Read(std::string_view key, bool& value) const;
  template <typename Enum>
    requires std::is_enum_v<Enum>
  void Read(std::string_view key, Enum& value) const {
    int number = static_cast<int>(value);
    Read(key, number);
    value = static_cast<Enum>(number);
  }
  // Numbers joined by "-"; throws Error when one of them is none.
  void Read(std::string_view key, std::vector<int>& value) const;
  // `prefix` and the value name the picture; one that isn't here is replaced by `missing`.
  void Read(std::string_view key, Picture& value, const std::string& prefix, std::string_view missing) const;
  void Read(std::string_view key, Color& value) const;
  Words Name() const { return ChallengeStepUtil::WordsIn(step_, "name"); }
  // What the step tells in words, English and Persian joined by "-".
  void ReadDescription(Words& description) const;
  void ReadReward(std::string_view key, int& value) const;
  // What offline and online maps have in common.
  void Read(MapInfo& map) const;

 private:
  const Challenge::Step& step_;
};

// The parts of a text that is joined by "-".
std::vector<std::string> SplitList(const std::string& text);

bool IsKnownGame(models::MapType type);

}  // namespace veloria
