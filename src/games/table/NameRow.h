#pragma once

#include <vector>

namespace veloria {

class Text;

// A name below somebody's face in a row; places are measured from the middle of the row.
struct NameInRow {
  Text* text = nullptr;
  float place = 0;
};

// Gives the names of a row, from its beginning on, one size and their width. Each name may reach below the neighbouring
// faces as far as the names there leave it room, and on the outside up to `end`. A name that is still too long ends in
// dots, and makes no other name smaller.
void FitNames(const std::vector<NameInRow>& row, float end);

}  // namespace veloria
