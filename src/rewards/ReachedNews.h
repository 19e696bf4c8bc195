#pragma once

#include <functional>
#include <string>

#include "base/Words.h"

namespace veloria {

class Object;

// Tells for a moment what the player has reached, also at the table, but neither over his gifts nor over other news.
// The page is a template with an animation and the text "what"; `onShow` fills the rest, and plays the sound.
void TellOfReached(const std::string& page, const Words& what, std::function<void(Object& news)> onShow);

}  // namespace veloria
