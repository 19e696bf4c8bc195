#pragma once

#include <string>

#include "engine/ui/Language.h"

namespace veloria {

// Writes by how much something is multiplied, in the language that the game speaks now: "1.5x" or "1.5 برابر".
inline std::string FactorText(const std::string& factor) {
  return Present({.fa = factor + " برابر", .en = factor + "x"});
}
// The same for places that are too narrow for a Persian word: "1.5x" or "1.5×".
inline std::string ShortFactorText(const std::string& factor) { return factor + (IsRightToLeft() ? "×" : "x"); }

}  // namespace veloria
