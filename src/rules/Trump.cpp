/*
 * Turns a trump into its name; the modes start at 100, so ASaras, 103, reads entry 3 of its table.
 */
#include "rules/Trump.h"

namespace veloria::rules {

std::string ToString(Trump trump) {
  constexpr const char* suits[] = {"Del", "Pik", "Gishniz", "Khesht"};
  constexpr const char* modes[] = {"Saras", "Naras", "ANaras", "ASaras"};
  return trump < Trump::Saras ? suits[static_cast<int>(trump)]
                              : modes[static_cast<int>(trump) - static_cast<int>(Trump::Saras)];
}

}  // namespace veloria::rules
