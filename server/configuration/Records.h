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

// Reads a JSON file and converts its content with the function `read`. Errors name the file.
template <typename Read>
auto ReadAs(const std::filesystem::path& file, const Read& read) {
  const Json value = ReadFile(file);
  try {
    return read(value);
  } catch (const Error& error) {
    throw Error(file.string() + ": " + error.what());
  }
}

// Reads a JSON file and passes its content to `check`, which throws Error if there is a mistake in it.
Json ReadChecked(const std::filesystem::path& file, void (*check)(const Json&));

// Reads all records of a folder, ordered by their names, into the list that the game reads. A record is a JSON file
// with a list of entries, its `steps`, or a folder with several such files. Rewards and conditions are written in a
// short form, as {"coin": 200}, and become the game's lists of `item` and `item_count`; conditions that all steps of a
// file have stand in its `shared`. A record without a `name` is called after its file. Each file must pass the check,
// and no step may appear twice in a record.
using RecordCheck = std::function<void(const std::string& name, const Json& record)>;
Json ReadRecords(const std::filesystem::path& folder, const RecordCheck& check = CheckRecord);

// Reads a single record as `ReadRecords` does, from its file or folder.
Json ReadRecord(const std::filesystem::path& entry, const RecordCheck& check = CheckRecord);

// Reads the shops from a folder with one file for each; the shop "main" comes first. Each pack on sale has `id`,
// `price`, `name` and so on, and its `rewards` in a short form such as {"coin": 200}.
Json ReadShops(const std::filesystem::path& folder);

}  // namespace veloria::configuration
