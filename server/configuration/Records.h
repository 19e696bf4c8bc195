#pragma once

#include <filesystem>
#include <functional>

#include "base/Error.h"
#include "base/Json.h"
#include "server/configuration/Checks.h"

namespace veloria::configuration {

// The text of a file; errors name the file.
std::string ReadText(const std::filesystem::path& file);

// Reads a JSON file; errors name the file.
Json ReadFile(const std::filesystem::path& file);

// What `read` makes of a JSON file; its errors name the file, too.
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

// Reads every record of a folder, in the order of their names, into the list that the game reads. A record is a file
// with its members and `steps`, or a folder with its steps in several such files. The rewards and conditions of a step
// are written short, as {"coin": 200}, and become the game's lists of `item` and `item_count`; conditions that all
// steps of a file have stand in its `shared`. A record without a `name` is called after its file. Each file must pass
// the check, and the files of one record may not have a step twice.
using RecordCheck = std::function<void(const std::string& name, const Json& record)>;
Json ReadRecords(const std::filesystem::path& folder, const RecordCheck& check = CheckRecord);

// Reads the shops of a folder, one file each, the one called "main" first. Their packs have `id`, `price`, `name` and
// the like instead of conditions, and `rewards` written short as above.
Json ReadShops(const std::filesystem::path& folder);

}  // namespace veloria::configuration
