#include "server/configuration/Things.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

#include "server/configuration/Records.h"

namespace veloria::configuration {

namespace {

// The names of a kind of things, and its list in the catalogues.
struct ThingKind {
  std::string_view reward;
  std::string_view prize;  // of the wheel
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
  if (!thing.IsRecord()) return static_cast<int>(place);  // a picture alone
  for (const auto& [key, value] : thing.Members()) {
    if (key == "id" || key == "index" || key.ends_with("Id")) return value.As<int>();
  }
  throw Error("a thing has no number: " + thing.Write());
}

using Ids = std::map<std::string, std::set<int>, std::less<>>;

// The game's own things and those of the content packs.
Ids ReadIds() {
  Ids ids;
  const auto add = [&](const std::string& name, const Json& list) {
    for (std::size_t i = 0; i < list.Size(); ++i) ids[name].insert(IdOf(list[i], i));
  };
  const std::filesystem::path sources = VELORIA_SOURCES;
  const std::filesystem::path assets = sources / "assets";
  std::vector<std::filesystem::path> catalogues{assets / "cosmetics.json", assets / "cups.json"};
  for (const auto& pack : std::filesystem::directory_iterator(sources / "server/packs")) {
    catalogues.push_back(pack.path() / "pack.json");
  }
  add("stickerPacks", ReadFile(assets / "stickers.json"));
  for (const std::filesystem::path& file : catalogues) {
    const Json catalogue = ReadFile(file);
    for (const ThingKind& kind : kinds) {
      if (const Json* const list = catalogue.Find(kind.list)) add(kind.list, *list);
    }
  }
  return ids;
}

}  // namespace

void ExpectThing(std::string_view name, const Json& ids) {
  const auto* const kind =
      std::ranges::find_if(kinds, [&](const ThingKind& one) { return one.reward == name || one.prize == name; });
  if (kind == std::end(kinds)) return;
  static const Ids all = ReadIds();
  const std::set<int>& known = all.at(kind->list);
  std::string text = ids.As<std::string>();
  text.erase(std::min(text.find('_'), text.size()));  // how a souvenir is given: "3_anonymous"
  const std::string first = text.substr(0, text.find('-'));
  const std::string last = text.substr(text.rfind('-') + 1);
  const auto isNumber = [](const std::string& part) {
    return !part.empty() && part.size() < 9 && part.find_first_not_of("0123456789") == part.npos;
  };
  const bool isKnown = isNumber(first) && isNumber(last) && known.contains(std::stoi(first)) &&
                       (known.contains(std::stoi(last)) || known.contains(std::stoi(last) - 1));
  if (!isKnown) throw Error("there is no \"" + std::string(name) + "\" " + ids.Write());
}

}  // namespace veloria::configuration
