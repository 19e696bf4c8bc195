#pragma once

#include "social/profile/Profile.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class DieModel;
class Image;

// The kinds of items that players can choose to look different from others. The designs of cards come first, in the
// same order as in `CardSet`.
enum class WardrobeKind {
  BackCard,
  FrontCard,
  UnoFrontCard,
  FourStoneFrontCard,
  ShelemFrontCard,
  Avatar,
  Dice,
  Border
};
constexpr auto EnumNames(WardrobeKind) {
  return std::array{"BackCard",        "FrontCard", "UnoFrontCard", "FourStoneFrontCard",
                    "ShelemFrontCard", "Avatar",    "Dice",         "Border"};
}

// An item that a player owns, such as a border or a card design. A border with the id -1 is the one that belongs to the
// player's level.
struct WardrobeItem {
  int id = -1;
  Picture picture;
  ShopItemRarity rarity = ShopItemRarity::Normal;
  // Whether the player uses this item now, such as a card design or a border around their picture.
  bool isSelected = false;
  bool canBeRemoved = false;
};

// Shows an item that the player owns. If it is their own profile, they can tap the item to use it.
class WardrobeCell : public Component {
 public:
  Ref<Image> image;
  Ref<Image> face;  // the player's profile picture, shown if the item is a border around it
  Ref<Object> selected;
  Ref<Object> removeObject;
  Ref<Object> rareObj;
  Ref<Object> legendaryObj;

  void SetData(const WardrobeItem& item);
  void Select();
  void Remove();
  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowFace();

  int id_ = -1;
};

class WardrobeList : public PooledList<WardrobeItem, WardrobeCell, &WardrobeItem::id> {};

// A row with the items of one kind that a player owns.
class ProfileWardrobe : public Component, public ProfileSection {
 public:
  WardrobeKind kind = WardrobeKind::Avatar;
  Ref<WardrobeList> items;
  Ref<Object> noContent;
  Ref<DieModel> showcase;  // a turning 3D model of the dice that the player uses

  void Fill(const Profile& profile) override;
  // Lets the player wear an item. Gives false if they can't, for example because its pictures aren't here yet.
  bool Select(int id);
  // Asks the player to confirm, and then removes an avatar from those that they own.
  void Remove(int id);
  static void Describe(Type& type);

 private:
  std::vector<WardrobeItem> Items() const;
  int WornId() const;
  void Refresh(Reload how);
  void RemoveNow(int id);

  bool isOwn_ = false;
  int level_ = 0;
  ShopInfoData shop_;
};

// Shows which designs the player uses for the cards of each game, and for the card backs.
class ProfileCards : public Component, public ProfileSection {
 public:
  Ref<Image> selectedFrontCard;
  Ref<Image> selectedShelemFrontCard;
  Ref<Image> selectedFourStoneFront;
  Ref<Image> selectedUnoFrontCard;
  Ref<Image> selectedBackCard;

  void Awake() override;
  void Fill(const Profile& profile) override;
  static void Describe(Type& type);

 private:
  void Show(ShopInfoData shop);
  bool isOwn_ = false;
};

}  // namespace veloria
