/*
 * Knows the things that players can own or buy, as the game's asset files and the content packs
 * list them. ExpectAmount checks the amount of a reward or prize and, for kinds of items with ids,
 * that the item exists. Other functions look up packs in the shop files, match an address with its
 * pack, and add a pack's souvenirs to a configuration record. The ids, the packs and the shop
 * lists are read at first use and kept until the program ends, so later changes to those files
 * have no effect on them.
 */
#include "server/configuration/Things.h"

#include <algorithm>
#include <filesystem>
#include <limits>
#include <map>
#include <set>

#include "base/ProgramFolder.h"
#include "models/backend/SouvenirPriceType.h"
#include "server/configuration/Records.h"
#include "server/configuration/Steps.h"

namespace veloria::configuration {

namespace {

// A kind of item that players own, such as avatars: its names as a reward and as a prize, and the list in the
// catalogues that holds all items of this kind.
struct ThingKind {
  std::string_view reward;
  std::string_view prize;  // the name of this kind of item as a prize on the wheel of fortune
  // Several kinds may share a list: "avatar", "double_avatar" and "avatar_range" are all looked up
  // in "avatars". Every list named here needs an entry in some catalogue, since ExpectAmount
  // fetches its ids with `at`, which throws if there are none.
  const char* list;
};
constexpr ThingKind kinds[] = {{"avatar", "Avatar", "avatars"},
                               {"double_avatar", "", "avatars"},
                               {"avatar_range", "", "avatars"},
                               {"back_card", "BackCard", "backCards"},
                               {"front_card", "FrontCard", "frontCards"},
                               {"uno_front_card", "UnoFrontCard", "unoCards"},
                               {"fourstones_front_card", "FourStoneFrontCard", "fourStonesCards"},
                               {"shelem_front_card", "", "shelemCards"},
                               {"dice", "Dice", "dices"},
                               {"sticker_pack", "StickerPack", "stickerPacks"},
                               {"border", "", "borders"},
                               {"chamber_cup", "", "cups"},
                               {"souvenir", "", "souvenirs"}};

int IdOf(const Json& thing, std::size_t place) {
  // A catalogue entry that consists only of a picture has its position in the list as its id.
  if (!thing.IsRecord()) return static_cast<int>(place);
  // Catalogues call the id differently, as "id" in one and "avatarId" in another, so the first
  // member with a fitting key counts.
  for (const auto& [key, value] : thing.Members()) {
    if (key == "id" || key == "index" || key.ends_with("Id")) return value.As<int>();
  }
  throw Error("a thing has no number: " + thing.Write());
}

using Ids = std::map<std::string, std::set<int>, std::less<>>;

// Reads the ids of the items that come with the game and of those in the content packs.
Ids ReadIds() {
  // Lists of the same name from several catalogues merge into one set, so an item is known if the
  // game or any pack has it.
  Ids ids;
  const auto add = [&](const std::string& name, const Json& list) {
    for (std::size_t i = 0; i < list.Size(); ++i) ids[name].insert(IdOf(list[i], i));
  };
  const std::filesystem::path assets = RootFolder() / "assets";
  // A copy, since the two catalogues of the game are added to it below.
  std::vector<Json> catalogues = PackSources();
  for (const char* file : {"cosmetics.json", "cups.json"}) catalogues.push_back(ReadFile(assets / file));
  add("stickerPacks", ReadFile(assets / "stickers.json"));
  for (const Json& catalogue : catalogues) {
    for (const ThingKind& kind : kinds) {
      if (const Json* const list = catalogue.Find(kind.list)) add(kind.list, *list);
    }
  }
  return ids;
}

// Describes a souvenir in the same form as the entries of the configuration record "souvenir_config".
Json ToStep(const Json& souvenir) {
  const auto words = [&](const char* key) { return souvenir.GetChecked(key, ""); };
  constexpr auto currencies = EnumNames(SouvenirPriceType());
  // The game gets a currency as a number, which is the position of its name among the names of the
  // enum.
  const auto currency = std::ranges::find(currencies, souvenir.GetChecked("priceType", "None")) - currencies.begin();
  Json conditions = Json::List();
  for (const auto& [item, value] :
       {std::pair("enable", Json(1)), std::pair("price_type", Json(currency)),
        std::pair("max_cap", Json(souvenir.GetChecked("maxCap", 0))),
        std::pair("remaining_cap", Json(souvenir.GetChecked("maxCap", 0))), std::pair("name_en", Json(words("nameEn"))),
        std::pair("name_fa", Json(words("nameFa")))}) {
    // All values become texts here, as in the records that are read from files.
    conditions.Add(Json::Record{{"item", item}, {"item_count", value.As<std::string>()}});
  }
  return Json::Record{{"description", words("descriptionEn") + "_" + words("descriptionFa")},
                      {"name", souvenir["id"].As<std::string>()},
                      {"price", souvenir.GetChecked("price", "0")},
                      {"rewards", Json::List()},
                      {"win_conditions", std::move(conditions)}};
}

}  // namespace

// An entry that the record already has wins over a souvenir of the pack with the same id.
// Souvenirs are added only if the pack enables them; without "enable" they are left out.
void AddPackSouvenirs(Json& record, const Json& pack) {
  const Json* const souvenirs = pack.Find("souvenirs");
  for (const Json& souvenir : souvenirs ? souvenirs->Entries() : Json::List()) {
    const bool isKnown = FindStep(record, souvenir["id"].As<std::string>());
    if (!isKnown && souvenir.GetChecked("enable", false)) record.FindOrAdd("steps").Add(ToStep(souvenir));
  }
}

bool IsAmount(const std::string& text) {
  // The tests before `stoll` keep it from throwing: the text has only digits, and ten of them fit
  // into a `long long`. "2147483647" passes, "2147483648" is too large for an `int`, and "-5"
  // fails at its sign.
  return !text.empty() && text.size() <= 10 && text.find_first_not_of("0123456789") == text.npos &&
         std::stoll(text) <= std::numeric_limits<int>::max();
}

// The upper limits of 720 hours and factor 10 still pass, while 0 hours or a factor of 1 don't.
bool IsBooster(double hours, double factor) {
  constexpr double longest = 720, highest = 10;
  // Also refuses the value NaN ("not a number"), since every comparison with it is false.
  return hours > 0 && hours <= longest && factor > 1 && factor <= highest;
}

// Takes the amount as text, splits it at its separator and checks the numbers, then looks up the
// ids if the name is a kind of item. Boosters leave early, as their factor may be a fraction.
void ExpectAmount(std::string_view name, const Json& amount, Place place) {
  std::string text = amount.IsText() ? amount.As<std::string>() : amount.Write();
  const auto demand = [&](bool isTrue, const char* what) {
    if (!isTrue) throw Error("\"" + std::string(name) + "\" must be " + what + ", not " + amount.Write());
  };
  const bool isBooster = name == "tournament_booster";
  // A souvenir's number may be followed by "_anonymous", which hides the name of its giver.
  constexpr std::string_view anonymous = "_anonymous";
  if (name == "souvenir" && text.ends_with(anonymous)) text.resize(text.size() - anonymous.size());
  // Boosters in a pack use "_" between their numbers, and everything else uses "-". A negative
  // number such as -5 is split at its sign, which leaves the first part empty, so IsAmount refuses
  // it.
  const std::size_t line = text.find(isBooster && place == Place::Pack ? '_' : '-');
  const bool hasTwo = line != text.npos;
  const std::string first = text.substr(0, line);
  const std::string last = hasTwo ? text.substr(line + 1) : first;
  if (isBooster) {
    // The fallback of 0.0 below lies outside the limits of IsBooster, so a missing number can't
    // pass.
    const Json numbers = Json::Record{{"hours", first}, {"factor", last}};
    return demand(
        hasTwo && IsBooster(numbers.GetOr("hours", 0.0), numbers.GetOr("factor", 0.0)),
        place == Place::Pack ? "hours and a factor such as \"2_1.5\"" : "hours and a factor such as \"2-1.5\"");
  }
  const bool mayHaveTwo = place == Place::Draw || name == "avatar_range" || name == "double_avatar";
  // Must come before the calls of `stoi` below, which would throw for a text that isn't a number
  // or is too large.
  demand(IsAmount(first) && IsAmount(last) && (mayHaveTwo || !hasTwo), "a whole number from 0 on");
  demand(hasTwo || name != "double_avatar", "two numbers such as \"12-15\"");
  // The two numbers of "double_avatar" are a pair and not a range, so "15-12" is fine there, while
  // "avatar_range" needs "12-15".
  const bool isInOrder = name == "double_avatar" || std::stoi(first) <= std::stoi(last);
  demand(isInOrder, "a range that begins with its smaller number");

  const auto* const kind =
      std::ranges::find_if(kinds, [&](const ThingKind& one) { return one.reward == name || one.prize == name; });
  // Other names, such as "coin", are plain counts without ids, so the check of the number was
  // enough.
  if (kind == std::end(kinds)) return;
  static const Ids all = ReadIds();
  const std::set<int>& known = all.at(kind->list);
  const int end = std::stoi(last);
  // The second number may also lie one past a known id. If the ids end at 14, "12-15" passes,
  // since 14 is known, but "12-16" doesn't. Ids between the two ends aren't looked up.
  const bool isKnown = known.contains(std::stoi(first)) && (known.contains(end) || (hasTwo && known.contains(end - 1)));
  if (!isKnown) throw Error("there is no \"" + std::string(name) + "\" " + text);
}

// Gives the name of the reward whose list in the shop has this pack, or an empty text if none of
// the four lists has it.
std::string SoldBy(const std::string& pack) {
  static const Json shop = ReadFile(RootFolder() / "assets/shop.json");
  for (const auto& [list, reward] :
       {std::pair("coins", "coin"), {"tickets", "ticket"}, {"donateTickets", "ticket_donate"}, {"lucky", "lucky"}}) {
    for (const Json& one : shop[list].Entries()) {
      if (one["id"] == Json(pack)) return reward;
    }
  }
  return {};
}

bool IsShown(const std::string& pack) {
  static const std::set<std::string> shown = [] {
    std::set<std::string> ids;
    for (const char* file : {"shop.json", "packs.json", "vip.json"}) {
      for (const auto& [key, value] : ReadFile(RootFolder() / "assets" / file).Members()) {
        // A member may be a list of packs or a single one, which is wrapped into a list so that
        // both take the same path. A plain text is an id itself.
        for (const Json& one : value.IsList() ? value.Entries() : Json::List{value}) {
          if (one.IsText()) ids.insert(one.As<std::string>());
          if (one.IsRecord()) ids.insert(one.GetChecked("id", ""));
        }
      }
    }
    return ids;
  }();
  return shown.contains(pack);
}

// Each entry of the folder must hold a "pack.json", or ReadFile throws Error. The order of the
// packs is that of the file system, so nothing may depend on it.
const std::vector<Json>& PackSources() {
  static const std::vector<Json> packs = [] {
    std::vector<Json> read;
    for (const auto& pack : std::filesystem::directory_iterator(RootFolder() / "server/packs")) {
      read.push_back(ReadFile(pack.path() / "pack.json"));
    }
    return read;
  }();
  return packs;
}

const Json* FindPack(const std::string& url, const std::vector<Json>& packs) {
  // Ignores the part of the address behind "?", since an address with "?v=2" means the same file.
  const std::string address = url.substr(0, url.find('?'));
  // The "/" makes the whole file name count: without it, "extra.zip" would match a pack whose file
  // is "a.zip".
  const auto found = std::ranges::find_if(
      packs, [&](const Json& pack) { return address.ends_with("/" + pack["file"].As<std::string>()); });
  // Points into `packs`, so the caller must keep that list alive and unchanged while using the
  // result.
  return found == packs.end() ? nullptr : &*found;
}

// Collects the ids of avatars that are marked as unique, first from the game's own catalogue and
// then from the packs behind the offered steps. A step whose address fits no pack adds nothing,
// and a pack offered twice adds its ids twice.
std::vector<int> UniqueAvatars(const Json::List& offered, const std::vector<Json>& packs) {
  std::vector<int> unique;
  const auto add = [&](const Json& catalogue, const char* id, const char* mark) {
    const Json* const avatars = catalogue.Find("avatars");
    for (const Json& avatar : avatars ? avatars->Entries() : Json::List()) {
      if (avatar.GetChecked(mark, false)) unique.push_back(avatar[id].As<int>());
    }
  };
  // The game's catalogue and the packs use different keys for the id and the mark, so both are
  // passed in.
  add(ReadFile(RootFolder() / "assets/cosmetics.json"), "id", "unique");
  for (const Json& step : offered) {
    const Json* const pack = FindPack(Condition(step, "android_url", std::string()), packs);
    if (pack) add(*pack, "avatarId", "avatarUnique");
  }
  return unique;
}

}  // namespace veloria::configuration
