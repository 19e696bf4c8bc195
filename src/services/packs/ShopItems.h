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

// In scene files: "Del:cards/suits/heart", "Red:cards/colours/mark-red".
void ReadField(const FieldContext& context, const std::string* text, KhalSprite& value);
void ReadField(const FieldContext& context, const std::string* text, UnoColorSprite& value);

// An avatar as the shop sells it.
struct AvatarInfo {
  int id = 0;
  ShopItemRarity type = ShopItemRarity::Normal;
  Picture sprite;
  int price = 0;
  bool bought = false;
  bool selected = false;
  bool vip = false;
  bool video = false;
  bool newItem = false;
  bool ticketFee = false;
  bool unique = false;
  int adCount = 0;
  int adWatchCount = 0;
};

// The kinds of cards that a player can choose.
enum class CardSet { Back, Hokm, Uno, FourStones, Shelem };

// A set of card faces, or a card back.
struct CardInfo {
  int id = 0;
  ShopItemRarity type = ShopItemRarity::Normal;
  Picture sprite;                     // a back
  std::vector<Picture> frontSprites;  // the four faces that the shop shows; empty for incomplete sets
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
  bool isUnique = false;
  int adCount = 0;
  int adWatchCount = 0;

  // Where there is room for one picture; empty for incomplete sets.
  Picture Preview() const { return sprite || frontSprites.empty() ? sprite : frontSprites.back(); }
};

enum class ProductType { None, Avatar, Card, Dice, Border, Vip };
constexpr auto EnumNames(ProductType) { return std::array{"None", "Avatar", "Card", "Dice", "Border", "Vip"}; }

// The dice of Ludo.
struct Object3dProductData {
  int id = 0;
  ProductType productType = ProductType::Dice;
  ShopItemRarity rarity = ShopItemRarity::Normal;
  std::vector<Picture> sprites;   // the icon first
  std::vector<Picture> textures;  // what the die looks like
  // Its shape and its surface, where they aren't those of all dice.
  std::vector<std::shared_ptr<const Mesh>> meshes;
  std::vector<std::shared_ptr<Material>> materials;
  int paymentType = 0;  // 1: tickets, 2: coins, 4: videos
  int price = 0;
  int adCount = 0;
  int adWatchCount = 0;
  bool vip = false;
  bool newItem = false;
  bool unique = false;
};

// The pictures with which cards are drawn.
struct CardData {
  struct CardList {
    int CardListId = 0;
    std::vector<Picture> CardIcons;  // every face of the set
  };
  std::vector<CardList> cards;  // Hokm and its kin
  std::vector<CardList> unoCards;
  std::vector<CardList> fourStonesCards;
  std::vector<CardList> shelemCards;
};

}  // namespace veloria
