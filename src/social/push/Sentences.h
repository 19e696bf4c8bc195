#pragma once

#include "models/backend/Sentences.h"

namespace veloria::push {

// What a text means. What no game says stays as it is.
std::string InEnglish(const std::string& text);

}  // namespace veloria::push
