#pragma once

#include "models/backend/Sentences.h"

namespace veloria::push {

// Translates a Persian text of a notification into English, if the game knows a translation. All other texts stay as
// they are.
std::string InEnglish(const std::string& text);
inline Words InBoth(const std::string& text) { return {.fa = text, .en = InEnglish(text)}; }

}  // namespace veloria::push
