/*
 * Makes the picture of a card in a chosen design by editing the text of its SVG drawing: colours
 * are exchanged, and an ornament takes the place of a mark. `CardFace` only turns a place in the
 * deck into a name; `CardInSkin` does the rest for all kinds of cards. The designs of each kind
 * and the finished pictures are kept in static maps, so repeated calls are cheap. The maps have no
 * lock, so all calls must come from one thread.
 */
#include "player/cosmetics/CardSkins.h"

#include "base/Json.h"
#include "engine/draw/PictureSource.h"
#include "engine/platform/Application.h"
#include "engine/platform/Assets.h"
#include "games/rules/Card.h"

namespace veloria {

namespace {

const Json& SkinsOf(const std::string& set) {
  // Elements of a `std::map` stay in place when others are added, so the returned references
  // remain valid.
  static std::map<std::string, Json> read;
  Json& skins = read[set];
  if (skins.IsNull()) skins = ReadAsset("pictures/cards/" + set + "/skins.json");
  return skins;
}

std::string FaceName(rules::Card card) {
  static constexpr std::array suits = {"heart", "spade", "club", "diamond"};
  const std::string value = std::to_string(card.value);
  // The seven of hearts gives "faces/heart-07", and the value 11 gives "faces/heart-11". The order
  // of `suits` must match the numbers of the suits in `rules::Card`.
  return std::string("faces/") + suits[static_cast<std::size_t>(card.suit)] + (card.value < 10 ? "-0" : "-") + value;
}

// Replaces colours in a drawing. All are replaced in one pass, since a new colour may equal another old one.
std::string Recolour(const std::string& drawing, const Json& colours) {
  std::string result;
  for (std::size_t at = 0; at < drawing.size();) {
    // A colour is '#' with six digits. If #111111 becomes #222222 and #222222 becomes #333333, an
    // old #111111 ends as #222222, since the loop continues behind the replacement.
    const std::string colour = drawing[at] == '#' ? drawing.substr(at, 7) : "";
    const Json* other = colour.empty() ? nullptr : colours.Find(colour);
    result += other ? other->As<std::string>() : drawing.substr(at, 1);
    at += other ? colour.size() : 1;
  }
  return result;
}

// Gives a card the colours and the ornament of a skin.
std::string Dress(const std::string& card, const Json& look) {
  std::string drawing = Recolour(card, look["colours"]);
  static const std::string mark = "<!--ornament-->";
  // A drawing without the mark gets the new colours only.
  if (const std::size_t at = drawing.find(mark); at != std::string::npos) {
    drawing.replace(at, mark.size(), look["ornament"].As<std::string>());
  }
  return drawing;
}

}  // namespace

Picture CardFace(int index, int skin) { return CardInSkin(FaceName(rules::Card::At(index)), skin); }

Picture CardInSkin(const std::string& name, int skin) {
  const Json& skins = SkinsOf(name.substr(0, name.find('/')));
  // Design 0 is the drawing as it is stored, so the first entry of the list is never applied.
  if (skin <= 0 || skin >= static_cast<int>(skins.Size())) return Picture::Named("cards/" + name);
  static std::map<std::pair<int, std::string>, Picture> made;
  Picture& card = made[{skin, name}];
  // A picture that is still empty, for instance after a failed attempt, is made again at the next
  // call.
  if (!card) {
    const std::string path = Application::AssetsFolder() + "/pictures/cards/" + name + ".svg";
    card = ReadChanged(path, "skin-" + std::to_string(skin) + "/" + name,
                       [&look = skins[skin]](const std::string& drawing) { return Dress(drawing, look); });
  }
  return card;
}

}  // namespace veloria
