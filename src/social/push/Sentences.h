#pragma once

#include "models/backend/Sentences.h"

namespace veloria::push {

// How players read the text of a notification in each language. A text that isn't one of the game's own sentences stays
// as it is.
Words Shown(const std::string& text);

}  // namespace veloria::push
