#pragma once

#include <optional>
#include <string>

#include "base/Json.h"
#include "base/Words.h"

namespace veloria {

// Reads the start-up table, a list of all servers' addresses that the game gets from a server when it starts.
namespace startup {

// Removes the server addresses that earlier runs have stored, so that none of them is used after a failed start.
void RemoveStoredConfigs();

// Stores the table's server addresses in the preferences, and its HTTP settings in the services' settings. If a key is
// missing or a number can't be read, throws Error before anything is changed.
void ApplyTable(const Json& properties);

// Takes only the back end's address and the HTTP settings from the start-up table.
void ApplyHttpSettings(const Json& properties);

// The notice that the start-up table can contain to close the game, for example during maintenance.
struct ClosingNotice {
  Words words;
  std::string link;  // a web address that is opened before the game quits; may be empty
};
std::optional<ClosingNotice> FindClosingNotice(const Json& properties);

}  // namespace startup

}  // namespace veloria
