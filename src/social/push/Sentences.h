#pragma once

#include "models/backend/Sentences.h"

namespace veloria::push {

// What a text means. What no game says stays as it is.
std::string InEnglish(const std::string& text);
inline Words InBoth(const std::string& text) { return {.fa = text, .en = InEnglish(text)}; }

}  // namespace veloria::push
