/*
 * Makes card pictures in other colours by editing the text of SVG drawings before decoding them.
 * For 0 or a number outside their table, `CardFace` and `CardOnPaper` take the ready picture under
 * "cards/". Otherwise they recolour the drawing once and keep the picture in a static map.
 */
#include "cosmetics/CardSkins.h"

#include "base/Json.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "rules/Card.h"

namespace veloria {

namespace {

const std::string folder = "/pictures/cards/";

std::string ReadSkin(const std::string& name) {
  const std::string path = Application::AssetsFolder() + folder + name;
  std::optional<std::string> text = ReadFile(path);
  if (!text) throw Error("can't read " + path);
  return std::move(*text);
}

const Json& Skins() {
  // Parsed at the first call. If that throws, the static stays unset and the next call tries
  // again.
  static const Json skins = Json::Parse(ReadSkin("skins.json"));
  return skins;
}

std::string FaceName(rules::Card card) {
  static constexpr std::array suits = {"heart", "spade", "club", "diamond"};
  const std::string value = std::to_string(card.value);
  // Suit 0 with value 7 gives "faces/heart-07". The order of `suits` must match the numbers behind
  // `card.suit`.
  return std::string("faces/") + suits[static_cast<std::size_t>(card.suit)] + (card.value < 10 ? "-0" : "-") + value;
}

// Exchanges all colours in one pass, since one may become what another was.
std::string Recolour(const std::string& drawing, const Json& colours) {
  std::string result;
  for (std::size_t at = 0; at < drawing.size();) {
    const std::string colour = drawing[at] == '#' ? drawing.substr(at, 7) : "";
    const Json* other = colour.empty() ? nullptr : colours.Find(colour);
    // `at` counts in the source, so a replacement may be longer or shorter than the colour it
    // replaces.
    result += other ? other->As<std::string>() : drawing.substr(at, 1);
    at += other ? colour.size() : 1;
  }
  return result;
}

}  // namespace

Picture CardFace(int index, int skin) {
  const std::string name = FaceName(rules::Card::At(index));
  if (skin <= 0 || skin >= static_cast<int>(Skins().Size())) return Picture::Named("cards/" + name);

  static std::map<std::pair<int, int>, Picture> made;
  // A new entry starts empty. If reading or decoding throws, it stays empty and the next call
  // tries again.
  Picture& face = made[{skin, index}];
  if (!face) {
    const Json& look = Skins()[skin];
    std::string drawing = Recolour(ReadSkin(name + ".svg"), look["colours"]);
    static const std::string mark = "<!--ornament-->";
    // The ornament goes in after the recolouring, so it keeps its own colours.
    if (const std::size_t at = drawing.find(mark); at != std::string::npos) {
      drawing.replace(at, mark.size(), look["ornament"].As<std::string>());
    }
    face = Picture::Decode(drawing, "skin-" + std::to_string(skin) + "/" + name);
  }
  return face;
}

Picture CardOnPaper(const std::string& name, int paper) {
  static const Json papers = Json::Parse(ReadSkin("papers.json"));
  if (paper <= 0 || paper >= static_cast<int>(papers.Size())) return Picture::Named("cards/" + name);
  static std::map<std::pair<int, std::string>, Picture> made;
  Picture& face = made[{paper, name}];
  if (!face)
    face = Picture::Decode(Recolour(ReadSkin(name + ".svg"), papers[paper]), std::to_string(paper) + "/" + name);
  return face;
}

}  // namespace veloria
