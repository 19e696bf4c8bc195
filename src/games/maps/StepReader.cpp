/*
 * Reads typed values out of one configuration entry. Each Read starts from the variable's present
 * value, so the defaults of the caller's record survive when a key is missing. The overloads build
 * on each other: switches and enums go through the whole number, float goes through double, and
 * lists, pictures and colours go through the text. The overload for MapInfo combines them to fill
 * in what all maps share. The reader only keeps a reference to the entry, which must therefore
 * outlive it.
 */
#include "games/maps/StepReader.h"

#include <charconv>

#include "base/Json.h"
#include "base/Log.h"
#include "base/Version.h"
#include "base/Words.h"
#include "engine/platform/Application.h"

namespace veloria {

namespace {

// Each colour is written as 0xRRGGBB. The names must match exactly, including their lower case.
constexpr std::pair<std::string_view, unsigned> colorNames[] = {
    {"red", 0xFF0000},    {"cyan", 0x00FFFF},   {"blue", 0x0000FF},  {"darkblue", 0x0000A0}, {"lightblue", 0xADD8E6},
    {"purple", 0x800080}, {"yellow", 0xFFFF00}, {"lime", 0x00FF00},  {"fuchsia", 0xFF00FF},  {"white", 0xFFFFFF},
    {"silver", 0xC0C0C0}, {"grey", 0x808080},   {"black", 0x000000}, {"orange", 0xFFA500},   {"brown", 0xA52A2A},
    {"maroon", 0x800000}, {"green", 0x008000},  {"olive", 0x808000}, {"navy", 0x000080},     {"teal", 0x008080},
    {"aqua", 0x00FFFF},   {"magenta", 0xFF00FF}};

}  // namespace

std::vector<std::string> SplitList(const std::string& text) {
  std::vector<std::string> parts;
  // The loop also runs when begin equals the size, so a text that ends with "-" yields a last
  // empty part, and an empty text yields one empty part. "3-5" gives "3" with begin moving to 2,
  // then "5" with begin moving to 4, which ends the loop. As "-" always separates, negative
  // numbers can't be listed.
  for (std::size_t begin = 0; begin <= text.size();) {
    const std::size_t end = std::min(text.find('-', begin), text.size());
    parts.push_back(text.substr(begin, end - begin));
    begin = end + 1;
  }
  return parts;
}

// An enum variable can hold a number that has no enumerator, so the number must also have a name.
bool IsKnownGame(models::MapType type) {
  return type != models::MapType::None && !NamesOf(type).NameOf(static_cast<std::int64_t>(type)).empty();
}

int StepReader::Price() const { return Json(step_.price).As<int>(); }

bool StepReader::IsForThisVersion() const {
  const std::vector<int> present = ParseVersion(Application::Version());
  bool isMeant = true;
  // Both limits are optional and inclusive. Versions are compared number by number, so {1, 10} is
  // newer than {1, 9}. If one version is the beginning of the other, the shorter one is older: a
  // maximum of {1, 2} shuts out {1, 2, 1}.
  const auto check = [&](const char* key, const char* name, auto isOut) {
    std::string limit;
    Read(key, limit);
    if (limit.empty()) return;
    try {
      // A limit that can't be parsed is logged and then ignored, so a typing error in it doesn't
      // close the map.
      if (isOut(ParseVersion(limit))) isMeant = false;
    } catch (const Error& error) {
      log::Error(std::string("Parse ") + name + " Err: " + error.what());
    }
  };
  check("since_version", "sinceVersion", [&](const std::vector<int>& limit) { return present < limit; });
  check("max_version", "maxVersion", [&](const std::vector<int>& limit) { return present > limit; });
  return isMeant;
}

void StepReader::Read(std::string_view key, std::string& value) const { value = step_.Text(key, value); }

void StepReader::Read(std::string_view key, int& value) const { value = step_.Number(key, value); }

void StepReader::Read(std::string_view key, double& value) const {
  double read = 0;
  if (ChallengeStepUtil::TryGetWinConditionItemDoubleValue(&step_, key, read)) value = read;
}

void StepReader::Read(std::string_view key, float& value) const {
  // Every float fits exactly into a double, so a value that isn't in the entry comes back
  // unchanged.
  double read = value;
  Read(key, read);
  value = static_cast<float>(read);
}

void StepReader::Read(std::string_view key, bool& value) const {
  // Passes the old value on as a number, so a switch that is on stays on if the entry doesn't
  // mention it.
  int read = value ? 1 : 0;
  Read(key, read);
  value = read == 1;
}

void StepReader::Read(std::string_view key, std::vector<int>& value) const {
  std::string text;
  Read(key, text);
  if (text.empty()) return;
  // The old list is replaced, not extended, and only once there is a text to read.
  value.clear();
  for (const std::string& part : SplitList(text)) value.push_back(Json(part).As<int>());
}

void StepReader::Read(std::string_view key, Picture& value, const std::string& prefix, std::string_view missing) const {
  std::string id;
  Read(key, id);
  if (!id.empty()) value = Picture::NamedOr(prefix + id, missing);
}

// Accepts a name from the table above, or "#" with 3, 4, 6 or 8 hexadecimal digits. Any other text
// leaves the colour as it was.
void StepReader::Read(std::string_view key, Color& value) const {
  std::string text;
  Read(key, text);
  const auto named = std::ranges::find(colorNames, text, &std::pair<std::string_view, unsigned>::first);
  if (named != std::end(colorNames)) value = Color::Hex(named->second);
  if (!text.starts_with('#')) return;
  std::string digits = text.substr(1);
  // The short form has one digit per channel, and each is doubled: "#f80" becomes "ff8800", and
  // the next step adds "ff" to make it opaque.
  if (digits.size() == 3 || digits.size() == 4) {
    digits.clear();
    for (const char digit : text.substr(1)) digits.append(2, digit);
  }
  if (digits.size() == 6) digits += "ff";
  std::uint32_t rgba = 0;
  const char* const end = digits.data() + digits.size();
  // from_chars stops at the first character that isn't a hexadecimal digit, so the text is only
  // valid if it was read to its end. Eight digits just fill the 32 bits.
  if (digits.size() != 8 || std::from_chars(digits.data(), end, rgba, 16).ptr != end) return;
  // The lowest byte is the opacity: "ffffff80" gives white with 128 / 255, which is about one
  // half.
  value = Color::Hex(rgba >> 8, static_cast<float>(rgba & 0xFF) / 0xFF);
}

void StepReader::ReadDescription(Words& description) const {
  const Words words = ChallengeStepUtil::WordsIn(step_, "description");
  if (!words.en.empty()) {
    description = words;
  } else if (!step_.description.empty()) {
    // Older services send one text, with a "-" between the languages.
    description = Words::Split(step_.description, '-');
  }
}

void StepReader::ReadReward(std::string_view key, int& value) const {
  int read = 0;
  if (ChallengeStepUtil::TryGetRewardItemIntValue(&step_, key, read)) value = read;
}

void StepReader::Read(MapInfo& map) const {
  map.id = Id();
  // Throws if the price is no whole number, which ends the reading of the whole map.
  map.pay = Price();
  ReadReward("cup", map.cupReward);
  ReadReward("xp", map.expReward);
  Read("active", map.active);
  Read("lvlUnlock", map.lvlNeed);
  Read("winCondition", map.winCondition);
  Read("vip", map.vip);
  Read("vip_m", map.vipm);
  Read("enable", map.isEnable);
  Read("category_type", map.mapType);
  Read("players_count", map.playersCount);
  Read("min_cap", map.minCap);
  Read("max_cap", map.maxCap);
  Read("include_chances", map.includeChances);
  // A name without an English text counts as missing, and the map keeps the name that it had.
  if (const Words name = Name(); !name.en.empty()) map.name = name;
  Read("xp_reward_multiplier", map.xpRewardMultiplier);
  Read("ad_count", map.adCount);
  Read("abnormal_dice_percent", map.ludoAbnormalDicePercent);
  Read("ludo_game_type", map.ludoGameType);
  Read("have_yasa", map.haveYasaInShelem);
  Read("have_score_difference", map.haveScoreDifferenceInShelem);
  Read("map_icon", map.image, "places/", "missing/map-icon");
  Read("map_bg", map.background, "scenes/ground-", "scenes/ground-hokm");
  Read("map_particle", map.particle);
}

}  // namespace veloria
