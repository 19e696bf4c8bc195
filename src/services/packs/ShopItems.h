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

// These functions read a card suit or a card colour with its picture from a scene file. Both are written as one text,
// such as "Del:cards/suits/heart" ("Del" means hearts) or "Red:cards/colours/mark-red".
void ReadField(const FieldContext& context, const std::string* text, KhalSprite& value);
void ReadField(const FieldContext& context, const std::string* text, UnoColorSprite& value);

// The kinds of cards for which players can choose a design: the backs, and the faces for each card game.
enum class CardSet { Back, Hokm, Uno, FourStones, Shelem };

// How a cosmetic item is sold, and whether the player has it.
struct CosmeticTerms {
  int id = 0;
  ShopItemRarity type = ShopItemRarity::Normal;
  int price = 0;
  bool bought = false;
  bool selected = false;
  bool vip = false;  // whether only players with the VIP+ membership can have this item
  // Whether players get the item for watching adverts. The shop ignores this for items that only VIP+ members can have.
  bool video = false;
  bool newItem = false;
  bool ticketFee = false;
  bool unique = false;  // whether only one copy of this item exists, which the shop never sells
};

// An avatar, a card back or a deck of cards that the shop sells, with its pictures.
struct CosmeticInfo : CosmeticTerms {
  Picture sprite;              // the picture of an avatar or a card back
  std::vector<Picture> faces;  // the pictures of all cards, if this is a deck from a downloaded content pack
  // The pictures of four sample cards that the shop shows of a deck; empty if the deck lacks cards.
  std::vector<Picture> frontSprites;
  std::vector<KhalSprite> khalSprites;
  std::vector<UnoColorSprite> unoColorSprites;
  std::vector<UnoColorSprite> unoChooseColorSprites;

  // The small picture of this item: the avatar, the card back, or one card of the deck. It is empty if the deck lacks
  // cards.
  Picture Preview() const { return sprite || frontSprites.empty() ? sprite : frontSprites.back(); }
};

enum class ProductType { None, Avatar, Card, Dice, Border, Vip };
constexpr auto EnumNames(ProductType) { return std::array{"None", "Avatar", "Card", "Dice", "Border", "Vip"}; }

// A design of the dice for Ludo.
struct Object3dProductData {
  int id = 0;
  ProductType productType = ProductType::Dice;
  ShopItemRarity rarity = ShopItemRarity::Normal;
  std::vector<Picture> sprites;   // the pictures that the shop shows of these dice; the first one is their icon
  std::vector<Picture> textures;  // the pictures on the sides of a die
  // The 3D shape and the materials of these dice; empty if they are the usual ones.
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
