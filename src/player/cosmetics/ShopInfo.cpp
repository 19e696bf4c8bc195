/*
 * Keeps what the player owns and has chosen in the shop, and turns it into the JSON record
 * "shop_info" and back. `Load` spreads the record over the catalogues, the members of `ShopInfo`
 * and the preferences that tables read; `Write` collects it again. Owned avatars and cards that no
 * catalogue has go to separate lists of unknown ids, so that saving doesn't lose them. Choosing
 * and granting don't call `SaveShopData`, so a caller that wants the whole record stored must do
 * so afterwards.
 */
#include "player/cosmetics/ShopInfo.h"

#include "base/FindBy.h"
#include "base/Json.h"
#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"
#include "player/cosmetics/AvatarUtil.h"
#include "player/cosmetics/BuiltIn.h"
#include "player/economy/ProfileUpload.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

VELORIA_COMPONENT(ShopInfo)

namespace {

using Pack = AssetBundlePack;
using Unknown = Catalogues::Unknown;

// A kind of cards, such as card backs or Uno cards. Tells where the player's record lists the sets of this kind that
// they own and use, and in which preferences the tables look up the chosen set.
struct CardKind {
  CardSet set;
  // Pointers to members let one loop read, load and write all kinds of cards.
  int ShopInfoData::* selected;
  std::vector<int> ShopInfoData::* owned;
  // The keys of the chosen set and of the owned sets in the player's record.
  const char* selectedKey;
  const char* ownedKey;
  const char* chosen;
  // The preference from which tables read the chosen set of cards; if null, they read the one that `chosen` names.
  const char* drawn;
};
// `KindOf` uses the number of a `CardSet` as an index, so the entries must stand in the order of
// that enum. `Load` also relies on card backs and Hokm being the first two.
constexpr CardKind cardKinds[] = {
    {CardSet::Back, &ShopInfoData::SelectedBackCard, &ShopInfoData::PurchasedBackCards, "BS", "BB", "backcardselected",
     nullptr},
    {CardSet::Hokm, &ShopInfoData::SelectedFrontCard, &ShopInfoData::PurchasedFrontCards, "FS", "FC",
     "frontcardselected", "CardIndex"},
    {CardSet::Uno, &ShopInfoData::SelectedUnoCard, &ShopInfoData::PurchasedUnoCards, "US", "UC", "unocardselected",
     "UnoCardIndex"},
    {CardSet::FourStones, &ShopInfoData::SelectedFourStonesCard, &ShopInfoData::PurchasedFourStonesCards, "FSS", "FSC",
     "fourstonescardselected", "FourStonesCardIndex"},
    {CardSet::Shelem, &ShopInfoData::SelectedShelemCard, &ShopInfoData::PurchasedShelemCards, "SHS", "SHC",
     "shelemcardselected", "ShelemCardIndex"},
};

const CardKind& KindOf(CardSet set) { return cardKinds[static_cast<std::size_t>(set)]; }

Json ToList(const std::vector<int>& numbers) {
  Json list = Json::List();
  for (const int number : numbers) list.Add(number);
  return list;
}

std::vector<int> ReadList(const Json& record, std::string_view key) {
  std::vector<int> numbers;
  // A missing key, or one that holds no list, gives an empty list; an entry that isn't a number
  // isn't caught here.
  if (const Json* list = record.Find(key); list && list->IsList()) {
    for (const Json& entry : list->Entries()) numbers.push_back(entry.As<int>());
  }
  return numbers;
}

void AddOnce(std::vector<int>& numbers, int number) {
  if (std::ranges::find(numbers, number) == numbers.end()) numbers.push_back(number);
}

// Marks in a catalogue of the shop which things the player owns and wears. Returns the ids that the catalogue doesn't
// have.
Unknown Mark(std::vector<CosmeticInfo>& items, const std::vector<int>& owned, int selected) {
  // With the catalogue 0, 1, 2, the owned ids 1 and 7 and the selected id 7, item 1 is marked as
  // bought, no item is selected, and 7 is returned as both owned and selected.
  Unknown unknown;
  for (const int id : owned) {
    if (CosmeticInfo* item = FindBy(items, &CosmeticInfo::id, id)) {
      // Marks are only added here. Where an earlier mark must not survive, the caller has to clear
      // it first, as `Load` does for avatars.
      item->bought = true;
    } else {
      AddOnce(unknown.owned, id);
    }
  }
  // Sets the mark of every item, so a former choice is cleared in the same pass.
  for (CosmeticInfo& item : items) item.selected = item.id == selected;
  if (std::ranges::count(unknown.owned, selected) > 0) unknown.selected = selected;
  return unknown;
}

}  // namespace

// This and the next method return references into the record, so callers can change it through
// them.
int& ShopInfoData::SelectedCard(CardSet set) { return this->*KindOf(set).selected; }
std::vector<int>& ShopInfoData::PurchasedCards(CardSet set) { return this->*KindOf(set).owned; }

ShopInfoData ShopInfoData::Read(std::string_view text) {
  const Json record = Json::Parse(text);
  record.Members();
  ShopInfoData data;
  // Each missing key leaves the default of `ShopInfoData` in place.
  data.SelectedAvatar = record.GetChecked("AS", data.SelectedAvatar);
  data.SelectedBorder = record.GetChecked("LBS", data.SelectedBorder);
  data.SelectedDice = record.GetChecked("SD", data.SelectedDice);
  for (const CardKind& kind : cardKinds) {
    data.*kind.selected = record.GetChecked(kind.selectedKey, data.*kind.selected);
    data.*kind.owned = ReadList(record, kind.ownedKey);
  }
  data.PurchasedAvatars = ReadList(record, "AB");
  data.PurchasedBorders = ReadList(record, "LBB");
  data.PurchasedDices = ReadList(record, "BD");
  data.PurchaseStickers = ReadList(record, "SPB");
  data.PurchaseChatPacks = ReadList(record, "CPB");
  data.PurchaseMusics = ReadList(record, "MB");
  return data;
}

void ShopInfo::Awake() {
  // Must come before any call of `LoadShopData`, which marks entries in these catalogues. It is
  // also run again whenever the bundle manager reports an extension, to mark the entries that have
  // been added.
  borderInfos = cosmetics::FillCatalogues();
  AssetBundleManager::extended.Add(*this, [this] { LoadShopData(true); });
}

// --- Loading ---

void ShopInfo::LoadShopData(bool isReload) {
  const std::string stored = Preferences::GetString("shop_info", "{}");
  // A missing record and an empty one both mean that nothing has been stored yet.
  if (stored == "{}") {
    purchaseDicesIds = {0};  // every player owns the dice with the id 0 from the beginning
    // The asset marks the avatar that is worn at first; it counts only if the preferences name no
    // other.
    const CosmeticInfo* const first = FindBy(Catalogues::Get().avatars, &CosmeticInfo::selected, true);
    SelectAvatar(Preferences::GetInt("avatarselected", first ? first->id : 0));
    SaveShopData();
  } else {
    try {
      // The record is read completely before `Load` changes anything, so one that can't be read
      // leaves the current state alone.
      Load(ShopInfoData::Read(stored));
    } catch (const std::exception& error) {
      // A reload meets the same stored text again, so it doesn't report the same error once more.
      if (!isReload) log::Error(std::string("LoadShopData: ") + error.what());
    }
  }
  changed.Invoke();
}

void ShopInfo::Load(const ShopInfoData& stored) {
  Catalogues& all = Catalogues::Get();
  // A copy, because the repair below changes the lists and choices of cards.
  ShopInfoData data = stored;
  // A record without dice still means that the player has dice 0.
  purchaseDicesIds = data.PurchasedDices.empty() ? std::vector{0} : data.PurchasedDices;
  selectedDiceId = data.SelectedDice;
  Preferences::SetInt("selecteddiceid", selectedDiceId);
  purchaseMusicsId = data.PurchaseMusics;

  // Some avatars belong to everybody at first. If the player's record doesn't list them, the player has given them up,
  // so they are taken away here.
  if (!data.PurchasedAvatars.empty()) {
    for (CosmeticInfo& avatar : all.avatars) avatar.bought = false;
  }
  all.unknownAvatars = Mark(all.avatars, data.PurchasedAvatars, data.SelectedAvatar);
  for (BorderInfo& border : borderInfos) {
    // Owned borders that aren't in `borderInfos` get no list of their own; `Write` finds them in
    // the stored record.
    border.bought = std::ranges::count(data.PurchasedBorders, border.index) > 0;
    border.selected = border.index == data.SelectedBorder;
  }

  bool isRepaired = false;
  // The index is needed for the repair below, which leaves out the places 0 and 1: card backs and
  // Hokm cards.
  for (std::size_t i = 0; i < std::size(cardKinds); ++i) {
    const CardKind& kind = cardKinds[i];
    std::vector<int>& owned = data.*kind.owned;
    int& selected = data.*kind.selected;
    // If a game was added after the player's record was stored, gives the player the first set of cards for this game.
    if (i > 1 && (owned.empty() || selected == -1)) {
      if (owned.empty()) owned.push_back(0);
      selected = 0;
      isRepaired = true;
    }
    std::vector<CosmeticInfo>& cards = all.Cards(kind.set);
    all.UnknownCards(kind.set) = Mark(cards, owned, selected);
    const bool isKnown = FindBy(cards, &CosmeticInfo::id, selected) != nullptr;
    const bool isBack = !kind.drawn;
    // If the catalogue lacks the chosen set 12, the tables get set 0 for now, while a card back
    // keeps its id. If the player owns the set, `UnknownCards` still holds the choice, and a
    // reload with a larger catalogue restores it.
    Preferences::SetInt(kind.chosen, isKnown || isBack ? selected : 0);
    if (kind.drawn) Preferences::SetInt(kind.drawn, isKnown ? selected : 0);
  }
  for (const int id : data.PurchaseStickers) {
    // A pack without an entry is passed over; its id stays in the stored record, where `Write`
    // looks for it.
    if (Pack::StickerPack* pack = FindBy(all.stickerPacks, &Pack::StickerPack::id, id)) pack->bought = true;
  }
  // Only now are all catalogues marked. Saving inside the loop would write kinds of cards that
  // haven't been loaded yet.
  if (isRepaired) SaveShopData();
}

// --- Saving ---

void ShopInfo::SaveShopData() {
  // Starts from the stored record, not from an empty one: `Write` takes unknown borders and
  // sticker packs from it, and keys that it doesn't touch are kept.
  Json record = Preferences::GetRecord("shop_info");
  Write(record);
  PlayerData::Save("shop_info", record.Write());
  ProfileUpload::SaveOnline();
}

void ShopInfo::Write(Json& record) const {
  Catalogues& all = Catalogues::Get();
  // Builds the list of owned ids from the catalogue and from the unknown ids. An unknown choice is
  // written last and so wins over a marked item. If nothing is selected, `select` isn't called,
  // and the record keeps its former choice.
  const auto write = [&](const std::vector<CosmeticInfo>& known, const Unknown& unknown, const char* ownedKey,
                         const auto& select) {
    std::vector<int> owned;
    for (const CosmeticInfo& item : known) {
      if (item.bought) AddOnce(owned, item.id);
      if (item.selected) select(item.id);
    }
    for (const int id : unknown.owned) AddOnce(owned, id);
    if (unknown.selected >= 0) select(unknown.selected);
    record.Set(ownedKey, ToList(owned));
  };
  write(all.avatars, all.unknownAvatars, "AB", [&](int id) { record.Set("AS", id); });

  // Keeps borders in the record that this version of the game doesn't know: another version may know them.
  std::vector<int> borders = ReadList(record, "LBB");
  // Known borders are removed and added again by their marks. If the record has 2 and 9, the game
  // knows 1 to 3, and 2 and 3 are bought, 9 is left here and the result is 9, 2, 3.
  std::erase_if(borders, [&](int index) { return FindBy(borderInfos, &BorderInfo::index, index) != nullptr; });
  for (const BorderInfo& border : borderInfos) {
    if (border.bought) borders.push_back(border.index);
  }
  record.Set("LBB", ToList(borders));
  // Removed first, because a player without a border, for whom the index is -1, must not keep the
  // old choice in the record.
  record.Remove("LBS");
  if (const int border = BorderShopPackSelectIndex(); border != -1) record.Set("LBS", border);

  for (const CardKind& kind : cardKinds) {
    write(all.Cards(kind.set), all.UnknownCards(kind.set), kind.ownedKey, [&](int id) {
      record.Set(kind.selectedKey, id);
      if (kind.drawn) Preferences::SetInt(kind.drawn, id);
    });
  }

  // Keeps sticker packs in the record that no catalogue lists at the moment, since they still belong to the player.
  std::vector<int> stickers = ReadList(record, "SPB");
  // Packs are only added here, so one that was ever recorded stays, whatever its mark says.
  for (const Pack::StickerPack& pack : all.stickerPacks) {
    if (pack.bought) AddOnce(stickers, pack.id);
  }
  record.Set("SPB", ToList(stickers));
  // Chat packs have no member in this class, so their list is carried over from the stored record.
  record.Set("CPB", ToList(ReadList(record, "CPB")));

  // Without any dice the record gets the list 0 and the choice 0, the same rule that `Load`
  // applies to an empty list.
  std::vector<int> dices = purchaseDicesIds.empty() ? std::vector{0} : purchaseDicesIds;
  std::ranges::sort(dices);
  record.Set("SD", purchaseDicesIds.empty() ? 0 : selectedDiceId);
  record.Set("BD", ToList(dices));
  std::vector<int> songs = purchaseMusicsId;
  std::ranges::sort(songs);
  record.Set("MB", ToList(songs));
}

// --- Choosing ---

int ShopInfo::BorderShopPackSelectIndex() { return Preferences::GetInt("bought_border", -1); }

void ShopInfo::SelectBorder(int index) {
  // An index that no border has clears all marks. With -1, `Write` also leaves the choice out of
  // the record.
  for (BorderInfo& border : borderInfos) border.selected = border.index == index;
  PlayerData::Save("bought_border", index);
  changed.Invoke();
}

bool ShopInfo::SelectAvatar(int id) {
  // Only an avatar in the catalogue can be worn; otherwise the present choice stays and nobody is
  // notified.
  if (!AvatarUtil::HaveThisAvatar(id)) return false;
  Catalogues& all = Catalogues::Get();
  for (CosmeticInfo& avatar : all.avatars) avatar.selected = avatar.id == id;
  // `Write` puts an unknown choice above a marked one, so the old id would come back with the next
  // save if it stayed here.
  all.unknownAvatars.selected = -1;
  PlayerData::Save("avatarselected", id);
  changed.Invoke();
  return true;
}

bool ShopInfo::SelectCard(CardSet set, int id) {
  const CardKind& kind = KindOf(set);
  Catalogues& all = Catalogues::Get();
  std::vector<CosmeticInfo>& cards = all.Cards(set);
  // A set outside the catalogue is refused before anything has changed.
  if (!FindBy(cards, &CosmeticInfo::id, id)) return false;
  for (CosmeticInfo& card : cards) card.selected = card.id == id;
  // As with avatars, a remaining unknown id would replace the new choice when the record is
  // written.
  all.UnknownCards(set).selected = -1;
  Preferences::SetInt(kind.chosen, id);
  // Tables read this second preference where there is one, so both must change together.
  if (kind.drawn) Preferences::SetInt(kind.drawn, id);
  changed.Invoke();
  return true;
}

int ShopInfo::DrawnCard(CardSet set) {
  const CardKind& kind = KindOf(set);
  // Card backs have no preference of their own for drawing, so the chosen one is read.
  return Preferences::GetInt(kind.drawn ? kind.drawn : kind.chosen);
}

void ShopInfo::SelectDice(int id) {
  // The id isn't checked against the catalogue or the owned dice; `GrantDice` therefore adds it to
  // the owned ones first.
  selectedDiceId = id;
  Preferences::SetInt("selecteddiceid", id);
  changed.Invoke();
}

// --- What is given ---

void ShopInfo::GrantAvatar(int id) {
  if (AvatarUtil::HaveThisAvatar(id)) {
    AvatarUtil::SetThisAvatarIdToBought(id);
  } else {
    // `Write` adds these ids to the record, so the gift is kept until a catalogue lists the
    // avatar.
    AddOnce(Catalogues::Get().unknownAvatars.owned, id);
  }
  // Has no effect for an avatar that isn't in the catalogue: the player owns it, but goes on
  // wearing the previous one.
  SelectAvatar(id);
}

void ShopInfo::GrantCard(CardSet set, int id) {
  Catalogues& all = Catalogues::Get();
  if (CosmeticInfo* card = FindBy(all.Cards(set), &CosmeticInfo::id, id)) {
    card->bought = true;
    SelectCard(set, id);
  } else {
    // The set is owned from now on but not chosen, since its cards can't be looked up yet.
    AddOnce(all.UnknownCards(set).owned, id);
  }
}

void ShopInfo::GrantBorder(int index) {
  BorderInfo* border = FindBy(borderInfos, &BorderInfo::index, index);
  // An unknown border is neither noted nor chosen.
  if (!border) return;
  border->bought = true;
  SelectBorder(index);
}

void ShopInfo::GrantDice(int id) {
  // A second gift of the same dice adds nothing, but still selects them.
  AddOnce(purchaseDicesIds, id);
  SelectDice(id);
}

void ShopInfo::GrantMusic(int id) { AddOnce(purchaseMusicsId, id); }

void ShopInfo::GrantStickers(int packId) {
  if (Pack::StickerPack* pack = FindBy(Catalogues::Get().stickerPacks, &Pack::StickerPack::id, packId)) {
    // The mark is enough here, because `Write` collects it from the catalogue at the next save.
    pack->bought = true;
    return;
  }
  // Notes the sticker pack only in the player's record, since no catalogue lists it at the moment.
  log::Guard("GrantStickers", [&] {
    Json record = Json::Parse(Preferences::GetString("shop_info", "{}"));
    std::vector<int> owned = ReadList(record, "SPB");
    // The id has to go into the stored record itself: `Write` reads that list first and adds the
    // marked packs to it, so later saves keep the gift.
    AddOnce(owned, packId);
    record.Set("SPB", ToList(owned));
    PlayerData::Save("shop_info", record.Write());
  });
}

}  // namespace veloria
