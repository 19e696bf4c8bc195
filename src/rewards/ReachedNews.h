#pragma once

#include <functional>
#include <string>

#include "base/Words.h"

namespace veloria {

class Object;

// Shows the player for a moment what they have reached, even at a table, but not above gifts or other news. The page is
// a template with an animation and the text "what". `onShow` fills in the rest and plays the sound.
void TellOfReached(const std::string& page, const Words& what, std::function<void(Object& news)> onShow);

}  // namespace veloria
