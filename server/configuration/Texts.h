#pragma once

#include "base/Json.h"

namespace veloria::configuration {

// Texts for players stand in the files as {"fa": "سلام", "en": "Hello"}, or as a plain text that serves both languages.
// The game reads most of them as one text, with a "_" between the languages; the English one comes first, except in the
// main shop.
enum class First { English, Persian };

// Returns these settings with all texts in two languages joined as the game reads them. Throws Error, which names the
// place, if a text lacks a language, or has a "_" at which the game would cut it.
Json JoinTexts(const Json& settings, First first = First::English);

// Returns the maps for games at home with their descriptions as the game reads them: `description_en` and
// `description_fa` are settings of a map. Older games know only one text, with a "-" between the languages.
Json WithDescriptions(Json maps);

}  // namespace veloria::configuration
