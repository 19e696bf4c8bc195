#pragma once

#include "models/backend/Sentences.h"

namespace veloria::push {

// The English words for a text that the game has sent. A text that no game sends stays as it is.
std::string InEnglish(const std::string& text);
inline Words InBoth(const std::string& text) { return {.fa = text, .en = InEnglish(text)}; }

}  // namespace veloria::push
