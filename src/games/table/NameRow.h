#pragma once

#include <vector>

namespace veloria {

class Text;

// A name below a player's picture in a row of players; positions are measured from the middle of the row.
struct NameInRow {
  Text* text = nullptr;
  float place = 0;
};

// Gives all names of a row the same text size, and each name its width. A name may extend below the neighbouring
// pictures as far as the names there leave room, and on the outside up to `end`. A name that is still too long is cut
// off with dots, and doesn't make the other names smaller.
void FitNames(const std::vector<NameInRow>& row, float end);

}  // namespace veloria
