#pragma once

#include <optional>
#include <string>

#include "base/Json.h"
#include "base/Words.h"

namespace veloria {

// The table with which a server tells a starting game where everything is.
namespace startup {

// Forgets the addresses of earlier runs, so that none survives a failed start.
void RemoveStoredConfigs();

// Puts the addresses into the preferences and the HTTP settings into the services' settings. Throws Error for a missing
// key or an unreadable number, before anything is written.
void ApplyTable(const Json& properties);

// The base address and the HTTP settings alone.
void ApplyHttpSettings(const Json& properties);

// A notice that ends the start, when the table asks for one.
struct ClosingNotice {
  Words words;
  std::string link;  // to be opened before the game quits; empty: it just quits
};
std::optional<ClosingNotice> FindClosingNotice(const Json& properties);

}  // namespace startup

}  // namespace veloria
