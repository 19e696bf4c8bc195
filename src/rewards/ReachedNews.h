#pragma once

#include <functional>
#include <string>

#include "base/Words.h"

namespace veloria {

class Object;

// Shows the player for a moment that they have reached an achievement or finished a challenge, even while they sit at a
// table. Waits while gifts or other news are shown. `page` names the template of this message, which must have an
// animation and a text object called "what". `onShow` fills in the rest and plays the sound.
void TellOfReached(const std::string& page, const Words& what, std::function<void(Object& news)> onShow);

}  // namespace veloria
