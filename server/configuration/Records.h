#pragma once

#include <filesystem>
#include <functional>

#include "base/Error.h"
#include "base/Json.h"
#include "server/configuration/Checks.h"

namespace veloria::configuration {

// Reads a whole file as text; errors name the file.
std::string ReadText(const std::filesystem::path& file);

// Reads a JSON file; errors name the file.
Json ReadFile(const std::filesystem::path& file);

// Reads a JSON file with the function `read`, whose errors name the file, too.
template <typename Read>
auto ReadAs(const std::filesystem::path& file, const Read& read) {
  const Json value = ReadFile(file);
  try {
    return read(value);
  } catch (const Error& error) {
    throw Error(file.string() + ": " + error.what());
  }
}

// Reads a JSON file that must pass a check.
Json ReadChecked(const std::filesystem::path& file, void (*check)(const Json&));

// Reads all records of a folder, ordered by their names, into the list that the game reads. A record is a file with its
// members and `steps`, or a folder with its steps in several such files. The rewards and conditions of a step are
// written in a short form, as {"coin": 200}, and become the game's lists of `item` and `item_count`; conditions that
// all steps of a file have stand in its `shared`. A record without a `name` is called after its file. Each file must
// pass the check, and the files of one record may not have a step twice.
using RecordCheck = std::function<void(const std::string& name, const Json& record)>;
Json ReadRecords(const std::filesystem::path& folder, const RecordCheck& check = CheckRecord);

// Reads the shops of a folder, one file for each, with the one called "main" first. Their packs have `id`, `price`,
// `name` and so on instead of conditions, and `rewards` in the short form above.
Json ReadShops(const std::filesystem::path& folder);

}  // namespace veloria::configuration
