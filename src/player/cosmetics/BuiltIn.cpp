/*
 * Builds the shop's catalogues from one JSON asset. Avatars and cards go through the same reader
 * for things that are sold, and cards then get their preview pictures; dice and souvenirs are put
 * together directly. The borders have no catalogue here and go back to the caller, who has to keep
 * them. What the player owns is not known yet at this point: the marks come from the asset alone,
 * so the player's record must be applied afterwards.
 */
#include "player/cosmetics/BuiltIn.h"

#include "base/Enum.h"
#include "engine/platform/Assets.h"
#include "player/cosmetics/CardSkins.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria::cosmetics {

namespace {

// Turns a name into the enum value at the same position, so it suits only enums whose values count
// up from 0 in the order of `EnumNames`. An unknown name throws, which ends the filling of the
// catalogues.
template <typename Enum>
Enum Named(const std::string& name) {
  const auto names = EnumNames(Enum());
  const auto found = std::ranges::find(names, name);
  if (found == names.end()) throw Error("assets/cosmetics.json: there is no \"" + name + "\"");
  return static_cast<Enum>(found - names.begin());
}

CosmeticInfo Sold(const Json& entry) {
  CosmeticInfo item;
  item.id = entry["id"].As<int>();
  item.type = Named<ShopItemRarity>(entry["type"].As<std::string>());
  item.price = entry.GetChecked("price", 0);
  item.bought = entry.GetChecked("bought", false);
  item.selected = entry.GetChecked("selected", false);
  item.ticketFee = entry.GetChecked("ticketFee", false);
  item.vip = entry.GetChecked("vip", false);
  item.video = entry.GetChecked("video", false);
  item.newItem = entry.GetChecked("new", false);
  item.unique = entry.GetChecked("unique", false);
  // Without this key the picture stays empty, which tells `Cards` to put a preview together from
  // several cards.
  if (const Json* sprite = entry.Find("sprite")) item.sprite = Picture::Named(sprite->As<std::string>());
  return item;
}

// Reads the sets of cards that players can choose. The shop previews a set by showing a few of its cards. `shownFaces`
// are the numbers of these cards, for sets that don't name any themselves.
std::vector<CosmeticInfo> Cards(const Json& list, std::array<int, 4> shownFaces = {}) {
  std::vector<CosmeticInfo> cards;
  for (const Json& entry : list.Entries()) {
    // The reference holds for this pass only: the next `emplace_back` may move the entries.
    CosmeticInfo& card = cards.emplace_back(Sold(entry));
    // A single picture takes precedence over a preview made of cards.
    if (card.sprite) continue;
    if (const Json* sprites = entry.Find("sprites")) {
      for (const Json& name : sprites->Entries()) {
        card.frontSprites.push_back(CardInSkin(name.As<std::string>(), card.id));
      }
    } else {
      // Without `shownFaces` all four numbers are 0, which would show the same playing card four
      // times. Kinds that pass none therefore need "sprite" or "sprites" in each entry.
      for (const int face : shownFaces) card.frontSprites.push_back(CardFace(face, card.id));
    }
  }
  return cards;
}

}  // namespace

std::vector<BorderInfo> FillCatalogues() {
  constexpr std::array hokmFaces = {9, 23, 37, 25};
  constexpr std::array shelemFaces = {9, 23, 37, 11};
  const Json all = ReadAsset("cosmetics.json");
  Catalogues& catalogues = Catalogues::Get();
  // Everything below appends, so a second call would double the entries if the old ones stayed.
  // This also drops what was marked or added since, and pointers into the old entries become
  // invalid.
  catalogues = {};
  for (const Json& entry : all["avatars"].Entries()) catalogues.avatars.push_back(Sold(entry));
  catalogues.Cards(CardSet::Back) = Cards(all["backCards"]);
  catalogues.Cards(CardSet::Hokm) = Cards(all["frontCards"], hokmFaces);
  catalogues.Cards(CardSet::Shelem) = Cards(all["shelemCards"], shelemFaces);
  catalogues.Cards(CardSet::Uno) = Cards(all["unoCards"]);
  catalogues.Cards(CardSet::FourStones) = Cards(all["fourStonesCards"]);
  constexpr int ticketPayment = 1;
  constexpr int coinPayment = 2;
  // One name serves for two pictures: "x" gives the sprite "x" and the texture "models/x". An
  // entry without "ticketFee" is paid for with coins.
  for (const Json& entry : all["dices"].Entries()) {
    catalogues.DicesData.push_back({.id = entry["id"].As<int>(),
                                    .rarity = Named<ShopItemRarity>(entry["type"].As<std::string>()),
                                    .sprites = {Picture::Named(entry["sprite"].As<std::string>())},
                                    .textures = {Picture::Named("models/" + entry["sprite"].As<std::string>())},
                                    .paymentType = entry.GetChecked("ticketFee", false) ? ticketPayment : coinPayment,
                                    .price = entry.GetChecked("price", 0),
                                    .vip = entry.GetChecked("vip", false),
                                    .newItem = entry.GetChecked("new", false),
                                    .unique = entry.GetChecked("unique", false)});
  }
  for (const Json& picture : all["souvenirs"].Entries()) {
    // The id is the number of souvenirs before this one, so the first gets 0. A new souvenir
    // belongs at the end of the list in the asset, as the ids of those behind it would shift
    // otherwise.
    catalogues.souvenirsData.push_back(
        {.id = static_cast<int>(catalogues.souvenirsData.size()), .sprite = Picture::Named(picture.As<std::string>())});
  }
  std::vector<BorderInfo> borders;
  for (const Json& entry : all["borders"].Entries()) {
    borders.push_back({.index = entry["index"].As<int>(), .price = entry["price"].As<int>()});
  }
  return borders;
}

}  // namespace veloria::cosmetics
