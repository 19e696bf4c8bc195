#pragma once

#include "lists/PooledList.h"
#include "social/profile/Profile.h"

namespace veloria {

class DieModel;
class Image;

// The kinds of things that can be worn: first the sets of cards, in their order, then the others.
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

// One thing that a player owns. For borders, the id -1 stands for the border of the player's level.
struct WardrobeItem {
  int id = -1;
  Picture picture;
  ShopItemRarity rarity = ShopItemRarity::Normal;
  bool isSelected = false;  // whether the player wears it
  bool canBeRemoved = false;
};

// Shows one thing. On the player's own page a tap puts it on.
class WardrobeCell : public Component {
 public:
  Ref<Image> image;
  Ref<Image> face;  // the player's picture, shown within a border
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

class WardrobeController : public PooledList<WardrobeItem, WardrobeCell, &WardrobeItem::id> {};

// A row with the things of one kind that a player owns.
class ProfileWardrobe : public Component, public ProfileSection {
 public:
  WardrobeKind kind = WardrobeKind::Avatar;
  Ref<WardrobeController> items;
  Ref<Object> noContent;
  Ref<DieModel> showcase;  // the dice in use, as a model that turns

  void Fill(const Profile& profile) override;
  void Select(int id);
  // Removes a thing, after a question.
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

// The cards that a player plays with, one of each kind.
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
