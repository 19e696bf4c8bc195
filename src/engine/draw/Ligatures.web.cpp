/*
 * Finds no ligatures: `Find` answers 0 for any characters.
 */
#include "engine/draw/Ligatures.h"

namespace veloria {

Ligatures::Ligatures(const std::string&) {}

std::uint16_t Ligatures::Find(std::u32string_view) const { return 0; }

}  // namespace veloria
