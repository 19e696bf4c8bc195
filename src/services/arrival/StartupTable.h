#pragma once

#include <optional>
#include <string>

#include "base/Json.h"
#include "base/Words.h"

namespace veloria {

// Reads the start-up table, by which a server tells the game where all other servers are.
namespace startup {

// Removes the addresses of earlier runs, so that none of them is used after a failed start.
void RemoveStoredConfigs();

// Stores the addresses in the preferences, and the HTTP settings in the services' settings. If a key is missing or a
// number can't be read, throws Error before anything is changed.
void ApplyTable(const Json& properties);

// Changes only the base address and the HTTP settings.
void ApplyHttpSettings(const Json& properties);

// The notice with which the start ends, if the table asks for one.
struct ClosingNotice {
  Words words;
  std::string link;  // opened before the game quits; may be empty
};
std::optional<ClosingNotice> FindClosingNotice(const Json& properties);

}  // namespace startup

}  // namespace veloria
