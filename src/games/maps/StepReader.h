#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/Words.h"
#include "games/maps/MapInfo.h"
#include "services/settings/Challenge.h"

namespace veloria {

// Reads the values of one configuration entry into variables. If the entry lacks a value or has an invalid one, the
// variable keeps its old value.
class StepReader {
 public:
  explicit StepReader(const Challenge::Step& step) : step_(step) {}

  // The id of the configuration entry, which is the part of its name before the first "_".
  std::string Id() const { return step_.name.substr(0, step_.name.find('_')); }
  // The price in the configuration's entry. Throws Error if it is no whole number.
  int Price() const;
  // Whether the configuration entry applies to the installed version of the game.
  bool IsForThisVersion() const;

  void Read(std::string_view key, std::string& value) const;
  void Read(std::string_view key, int& value) const;
  void Read(std::string_view key, double& value) const;
  void Read(std::string_view key, float& value) const;
  // Reads a value that is on or off. 1 means on, and every other number off.
  void Read(std::string_view key, bool& value) const;
  template <typename Enum>
    requires std::is_enum_v<Enum>
  void Read(std::string_view key, Enum& value) const {
    int number = static_cast<int>(value);
    Read(key, number);
    value = static_cast<Enum>(number);
  }
  // Reads a list of numbers that are joined by "-". Throws Error if one of them can't be read.
  void Read(std::string_view key, std::vector<int>& value) const;
  // Reads the name of a picture, which consists of `prefix` and the value. If the game doesn't have this picture, the
  // picture `missing` is used.
  void Read(std::string_view key, Picture& value, const std::string& prefix, std::string_view missing) const;
  void Read(std::string_view key, Color& value) const;
  Words Name() const { return ChallengeStepUtil::WordsIn(step_, "name"); }
  void ReadDescription(Words& description) const;
  void ReadReward(std::string_view key, int& value) const;
  // Reads the settings that offline and online game maps have in common, such as the price and the prizes.
  void Read(MapInfo& map) const;

 private:
  const Challenge::Step& step_;
};

// Splits a text whose parts are joined by "-".
std::vector<std::string> SplitList(const std::string& text);

bool IsKnownGame(models::MapType type);

}  // namespace veloria
