#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/space/Model.h"
#include "models/room/Types.h"

namespace veloria {

enum class ShopItemRarity { Normal, Rar, Legendary };
constexpr auto EnumNames(ShopItemRarity) { return std::array{"Normal", "Rar", "Legendary"}; }

struct KhalSprite {
  models::KhalType khalType = models::KhalType::None;
  Picture khalSprite;
};

struct UnoColorSprite {
  models::UnoColorType unoColorType = models::UnoColorType::None;
  Picture unoSprite;
};

// These functions read the sign of a suit or a colour from a scene file, where it has the form "Del:cards/suits/heart"
// or "Red:cards/colours/mark-red".
void ReadField(const FieldContext& context, const std::string* text, KhalSprite& value);
void ReadField(const FieldContext& context, const std::string* text, UnoColorSprite& value);

// The kinds of cards that a player can choose.
enum class CardSet { Back, Hokm, Uno, FourStones, Shelem };

// An avatar, a card back or a deck of cards, with all that the shop has to know of it.
struct CosmeticInfo {
  int id = 0;
  ShopItemRarity type = ShopItemRarity::Normal;
  Picture sprite;                     // the picture of an avatar or a card back
  std::vector<Picture> faces;         // all cards of a deck that a content pack has brought
  std::vector<Picture> frontSprites;  // the four cards of a deck that the shop shows; empty for an incomplete deck
  std::vector<KhalSprite> khalSprites;
  std::vector<UnoColorSprite> unoColorSprites;
  std::vector<UnoColorSprite> unoChooseColorSprites;
  int price = 0;
  bool bought = false;
  bool selected = false;
  bool vip = false;
  bool video = false;
  bool newItem = false;
  bool ticketFee = false;
  bool unique = false;

  // The one picture that stands for the item where there is little room. An incomplete deck of cards has none.
  Picture Preview() const { return sprite || frontSprites.empty() ? sprite : frontSprites.back(); }
};

enum class ProductType { None, Avatar, Card, Dice, Border, Vip };
constexpr auto EnumNames(ProductType) { return std::array{"None", "Avatar", "Card", "Dice", "Border", "Vip"}; }

// Dice for Ludo.
struct Object3dProductData {
  int id = 0;
  ProductType productType = ProductType::Dice;
  ShopItemRarity rarity = ShopItemRarity::Normal;
  std::vector<Picture> sprites;   // the pictures of the dice in the shop; the icon comes first
  std::vector<Picture> textures;  // the look of the die's sides
  // The shape and the surface of these dice; empty if they are the usual ones.
  std::vector<std::shared_ptr<const Mesh>> meshes;
  std::vector<std::shared_ptr<Material>> materials;
  int paymentType = 0;  // how the player pays: 1 with tickets, 2 with coins, 4 by watching adverts
  int price = 0;
  int adCount = 0;
  int adWatchCount = 0;
  bool vip = false;
  bool newItem = false;
  bool unique = false;
};

}  // namespace veloria
