#include "server/configuration/Texts.h"

#include <algorithm>
#include <optional>

#include "base/Error.h"
#include "base/Unicode.h"
#include "base/Words.h"

namespace veloria::configuration {

namespace {

// Reads a text in two languages; gives nothing if this is another kind of setting.
std::optional<Words> ReadWords(const Json& setting) {
  if (!setting.IsRecord() || (!setting.Has("fa") && !setting.Has("en"))) return std::nullopt;
  for (const char* language : {"fa", "en"}) {
    if (setting.GetChecked(language, "").empty()) throw Error("there is no \"" + std::string(language) + "\"");
  }
  if (setting.Size() > 2) throw Error("a text has \"fa\" and \"en\", and nothing else");
  return Words{.fa = setting["fa"].As<std::string>(), .en = setting["en"].As<std::string>()};
}

// Reads the description of a map for games at home. Gives nothing if the game understands the description as it stands:
// a plain text without a "-", or one that joins the languages by a "-", as in files that somebody has edited long ago.
std::optional<Words> ReadDescription(const Json& written) {
  if (!written.IsText()) return ReadWords(written);
  const auto text = written.As<std::string>();
  if (text.find('-') == text.npos) return std::nullopt;
  const auto isPersian = [](const std::string& words) {
    return std::ranges::any_of(ToUtf32(words), [](char32_t sign) { return sign >= U'؀' && sign <= U'ۿ'; });
  };
  const Words parts = Words::Split(text, '-');
  return isPersian(parts.fa) && !isPersian(parts.en) ? std::nullopt : std::optional(Words::Same(text));
}

// Runs `read`, and adds the place to its errors.
template <typename Read>
auto At(const std::string& place, const Read& read) {
  try {
    return read();
  } catch (const Error& error) {
    throw Error("\"" + place + "\": " + error.what());
  }
}

std::string PlaceOf(const Json& entry, std::size_t index) {
  for (const char* key : {"name", "id"}) {
    if (const Json* const name = entry.Find(key); name && !name->IsRecord()) return name->As<std::string>();
  }
  return "entry " + std::to_string(index + 1);
}

}  // namespace

Json JoinTexts(const Json& settings, First first) {
  if (const auto words = ReadWords(settings)) {
    for (const std::string& text : {words->fa, words->en}) {
      if (text.find('_') != text.npos) throw Error("the game would cut \"" + text + "\" at its \"_\"");
    }
    return first == First::English ? words->en + "_" + words->fa : words->fa + "_" + words->en;
  }
  if (settings.IsList()) {
    Json list = Json::List();
    for (std::size_t i = 0; i < settings.Size(); ++i) {
      list.Add(At(PlaceOf(settings[i], i), [&] { return JoinTexts(settings[i], first); }));
    }
    return list;
  }
  if (!settings.IsRecord()) return settings;
  Json record = Json::Record();
  for (const auto& [key, member] : settings.Members()) {
    record.Set(key, At(key, [&] { return JoinTexts(member, first); }));
  }
  return record;
}

Json WithDescriptions(Json maps) {
  const Json* const written = maps.Find("steps");
  if (!written || !written->IsList()) return maps;
  Json steps = Json::List();
  for (std::size_t i = 0; i < written->Size(); ++i) {
    Json map = (*written)[i];
    const Json* const description = map.Find("description");
    const auto words = At(PlaceOf(map, i), [&] {
      return At("description", [&] { return description ? ReadDescription(*description) : std::nullopt; });
    });
    if (words) {
      Json& conditions = map.FindOrAdd("win_conditions");
      conditions.Set("description_en", words->en);
      conditions.Set("description_fa", words->fa);
      map.Set("description", words->en + "-" + words->fa);
    }
    steps.Add(std::move(map));
  }
  maps.Set("steps", std::move(steps));
  return maps;
}

}  // namespace veloria::configuration
