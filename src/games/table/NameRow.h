#pragma once

#include <vector>

namespace veloria {

class Text;

// Somebody's name below his face in a row, whose places are measured from its middle.
struct NameInRow {
  Text* text = nullptr;
  float place = 0;
};

// Gives the names of a row, from its beginning on, one size and their width. Each may reach below its neighbours' faces
// as far as their names leave it room, and on the outside up to `end`. What is still too long ends in dots, and makes
// nobody's name smaller.
void FitNames(const std::vector<NameInRow>& row, float end);

}  // namespace veloria
