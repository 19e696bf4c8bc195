/*
 * Lists the avatars, dice, borders and card designs that a player owns, and lets the owner of the
 * profile choose among them or remove avatars. ProfileWardrobe keeps a copy of the shop data from
 * Fill, and Refresh builds the row from it. A tap goes from a cell to the ProfileWardrobe above
 * it, which updates the player's belongings and that copy, saves, and refreshes the row.
 * ProfileCards shows only the card designs in use, and follows ShopInfo::changed in the player's
 * own profile.
 */
#include "social/profile/ProfileWardrobe.h"

#include "engine/Describe.h"
#include "engine/Parts.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/platform/Preferences.h"
#include "player/cosmetics/AvatarUtil.h"
#include "player/cosmetics/CardUtil.h"
#include "player/cosmetics/CosmeticsUtil.h"
#include "player/cosmetics/DieModel.h"
#include "social/profile/ProfileHelper.h"
#include "ui/popups/PopupManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(WardrobeCell)
VELORIA_COMPONENT(WardrobeList)
VELORIA_COMPONENT(ProfileWardrobe)
VELORIA_COMPONENT(ProfileCards)

namespace {

// The cast works because the first kinds have the same numbers as in CardSet. FrontCard, for
// example, is 1 and becomes the card set with the value 1, while Avatar is 5 and gives nothing.
std::optional<CardSet> SetOf(WardrobeKind kind) {
  return kind < WardrobeKind::Avatar ? std::optional(static_cast<CardSet>(kind)) : std::nullopt;
}

Picture BorderPicture(int index, int level) {
  return index < 0 ? BorderUtil::GetNormalBorderSpriteWithLevelIndex(level)
                   : BorderUtil::GetLegendaryBorderSprite(index);
}

}  // namespace

// --- One thing ---

void WardrobeCell::Describe(Type& type) {
  VELORIA_FIELDS(WardrobeCell, image, selected);
  VELORIA_OPTIONAL_FIELDS(WardrobeCell, face, removeObject, rareObj, legendaryObj);
  VELORIA_OPERATIONS(WardrobeCell, Select, Remove);
}

void WardrobeCell::Awake() {
  // Only cells for borders show a face, and it has to follow a new avatar even when their own row
  // isn't filled again.
  if (face) ShopInfo::changed.Add(*this, [this] { ShowFace(); });
}

void WardrobeCell::SetData(const WardrobeItem& item) {
  id_ = item.id;
  image->picture = item.picture;
  // Only players themselves can choose what they wear, so the items in somebody else's profile don't react to taps.
  image->takesTouches = GetObject().FindAbove<ProfileHelper>()->Shown().isOwn;
  Show(selected, item.isSelected);
  Show(removeObject, item.canBeRemoved);
  Show(rareObj, item.rarity == ShopItemRarity::Rar);
  Show(legendaryObj, item.rarity == ShopItemRarity::Legendary);
  if (face) ShowFace();
}

void WardrobeCell::ShowFace() {
  const Profile& shown = GetObject().FindAbove<ProfileHelper>()->Shown();
  face->picture = AvatarUtil::GetAvatarSpriteById(shown.Seat().avatar);
}

void WardrobeCell::Select() {
  if (GetObject().FindAbove<ProfileWardrobe>()->Select(id_)) GetObject().Get<Animation>().Play();
}

void WardrobeCell::Remove() { GetObject().FindAbove<ProfileWardrobe>()->Remove(id_); }

// --- One kind ---

void ProfileWardrobe::Describe(Type& type) {
  VELORIA_FIELDS(ProfileWardrobe, kind, items);
  VELORIA_OPTIONAL_FIELDS(ProfileWardrobe, noContent, showcase);
}

void ProfileWardrobe::Fill(const Profile& profile) {
  isOwn_ = profile.isOwn;
  level_ = profile.data.level;
  shop_ = profile.shop.value_or(ShopInfoData());
  // Has to come before the row is shown or hidden, because that depends on the items loaded here.
  // A row of borders is never empty, as Items() always adds the level's border.
  Refresh(Reload::FromStart);
  // In another player's profile, hides the row for a kind of item if that player has none.
  GetObject().SetActive(isOwn_ || !items->GetData().empty());
}

void ProfileWardrobe::Refresh(Reload how) {
  std::vector<WardrobeItem> all = Items();
  const int id = WornId();
  // In another player's profile nothing is marked, though the showcase and the jump below still
  // use the item which that player wears.
  for (WardrobeItem& item : all) item.isSelected = isOwn_ && item.id == id;
  if (showcase) showcase->Wear(id);
  Show(noContent, all.empty());
  items->LoadData(std::move(all), how);
  // Only a newly filled row jumps to the worn item; after a choice or a removal this step is left
  // out.
  if (how == Reload::FromStart) items->JumpTo(id);
}

int ProfileWardrobe::WornId() const {
  if (const auto set = SetOf(kind)) return ShopInfoData(shop_).SelectedCard(*set);
  if (kind == WardrobeKind::Avatar) return shop_.SelectedAvatar;
  if (kind == WardrobeKind::Dice) return shop_.SelectedDice;
  // The player's own border is read from ShopInfo, and the one in shop_ counts only for others.
  return isOwn_ ? ShopInfo::BorderShopPackSelectIndex() : shop_.SelectedBorder;
}

std::vector<WardrobeItem> ProfileWardrobe::Items() const {
  std::vector<WardrobeItem> all;
  if (const auto set = SetOf(kind)) {
    ShopInfoData shop = shop_;
    for (const int id : shop.PurchasedCards(*set)) {
      all.push_back({.id = id, .picture = CardPicture(*set, id)});
    }
  } else if (kind == WardrobeKind::Avatar) {
    for (const int id : shop_.PurchasedAvatars) {
      // An avatar without an entry is still listed, as a normal one that can't be removed. The
      // avatar in use can't be removed either, which keeps the worn id among the owned ones.
      const CosmeticInfo* avatar = AvatarUtil::GetAvatarById(id);
      all.push_back({.id = id,
                     .picture = AvatarUtil::GetAvatarSpriteById(id),
                     .rarity = avatar ? avatar->type : ShopItemRarity::Normal,
                     .canBeRemoved = isOwn_ && avatar && id != shop_.SelectedAvatar});
    }
  } else if (kind == WardrobeKind::Dice) {
    std::vector<int> ids = shop_.PurchasedDices;
    std::ranges::sort(ids);
    for (const int id : ids) {
      const Object3dProductData* dice = CosmeticsUtil::GetDiceWithId(id, false);
      all.push_back({.id = id,
                     .picture = CosmeticsUtil::GetDiceSpriteById(id),
                     .rarity = dice ? dice->rarity : ShopItemRarity::Normal});
    }
  } else {
    const int known = static_cast<int>(ShopInfo::instance->borderInfos.size());
    std::vector<int> borders = shop_.PurchasedBorders;
    // Drops numbers outside the known borders, and then -1 is added once for the level's border.
    // With 4 known borders, the list 2, 7, -1 becomes 2, -1.
    std::erase_if(borders, [&](int index) { return index < 0 || index >= known; });
    borders.push_back(-1);
    for (const int index : borders) {
      all.push_back({.id = index, .picture = BorderPicture(index, level_)});
    }
  }
  return all;
}

bool ProfileWardrobe::Select(int id) {
  if (!isOwn_) return false;
  ShopInfo& own = *ShopInfo::instance;
  // The player can't choose an avatar or a card design whose pictures aren't on this device.
  if (const auto set = SetOf(kind)) {
    if (!own.SelectCard(*set, id)) return false;
    // The copy has to follow ShopInfo, or Refresh() below would still mark the old design. It
    // changes only after ShopInfo has accepted the choice.
    shop_.SelectedCard(*set) = id;
  } else if (kind == WardrobeKind::Avatar) {
    if (!own.SelectAvatar(id)) return false;
    shop_.SelectedAvatar = id;
  } else if (kind == WardrobeKind::Dice) {
    own.SelectDice(id);
    shop_.SelectedDice = id;
  } else {
    own.SelectBorder(id);
    shop_.SelectedBorder = id;
  }
  PlaySound(AudioManager::instance->selectItem);
  own.SaveShopData();
  Refresh(Reload::InPlace);
  return true;
}

void ProfileWardrobe::Remove(int id) {
  // The player may answer after this row is gone, so the callback checks its Ref before it removes
  // anything.
  const Ref<ProfileWardrobe> self = this;
  PopupManager::Ask(
      {.fa = "این آواتار برای همیشه حذف شود؟", .en = "Delete this avatar for good?"},
      [self, id] {
        if (self) self->RemoveNow(id);
      },
      PopupManager::type::Danger);
}

void ProfileWardrobe::RemoveNow(int id) {
  if (CosmeticInfo* avatar = AvatarUtil::GetAvatarById(id)) avatar->bought = false;
  // Erased from the copy as well, since Refresh() builds the row from shop_ and would show the
  // avatar again.
  std::erase(shop_.PurchasedAvatars, id);
  ShopInfo::instance->SaveShopData();
  Refresh(Reload::InPlace);
}

// --- The cards in use ---

void ProfileCards::Describe(Type& type) {
  VELORIA_FIELDS(ProfileCards, selectedFrontCard, selectedShelemFrontCard, selectedFourStoneFront, selectedUnoFrontCard,
                 selectedBackCard);
}

void ProfileCards::Awake() {
  ShopInfo::changed.Add(*this, [this] {
    // The preferences below hold this player's own designs, which mustn't replace those of
    // somebody else whose profile is open.
    if (!isOwn_) return;
    ShopInfoData worn;
    // If nothing is stored, the card back keeps the value with which ShopInfoData starts.
    worn.SelectedBackCard = Preferences::GetInt("backcardselected", worn.SelectedBackCard);
    worn.SelectedFrontCard = Preferences::GetInt("frontcardselected");
    worn.SelectedUnoCard = Preferences::GetInt("unocardselected");
    worn.SelectedFourStonesCard = Preferences::GetInt("fourstonescardselected");
    worn.SelectedShelemCard = Preferences::GetInt("shelemcardselected");
    Show(worn);
  });
}

void ProfileCards::Fill(const Profile& profile) {
  isOwn_ = profile.isOwn;
  Show(profile.shop.value_or(ShopInfoData()));
}

// Shows which card designs the player uses. If they have never chosen a design, it is the first one of each kind.
void ProfileCards::Show(ShopInfoData shop) {
  const std::pair<CardSet, Ref<Image>> cards[] = {{CardSet::Hokm, selectedFrontCard},
                                                  {CardSet::Shelem, selectedShelemFrontCard},
                                                  {CardSet::FourStones, selectedFourStoneFront},
                                                  {CardSet::Uno, selectedUnoFrontCard},
                                                  {CardSet::Back, selectedBackCard}};
  for (const auto& [set, image] : cards) image->picture = CardPicture(set, std::max(shop.SelectedCard(set), 0));
}

}  // namespace veloria
