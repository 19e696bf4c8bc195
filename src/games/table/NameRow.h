#pragma once

#include <vector>

namespace veloria {

class Text;

// The name below one of several players' pictures that stand in a row. `place` is its distance from the middle of the
// row.
struct NameInRow {
  Text* text = nullptr;
  float place = 0;
};

// Makes the names in a row of players fit beside each other. All get the same text size. A long name may use the room
// that shorter names beside it leave free, and the outer names may reach up to `end`. A name that is still too long
// ends with dots.
void FitNames(const std::vector<NameInRow>& row, float end);

}  // namespace veloria
