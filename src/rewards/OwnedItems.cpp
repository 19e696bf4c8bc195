/*
 * Marks a thing as owned and chosen by editing one saved JSON record, with a table that tells
 * which members belong to each kind.
 */
#include "rewards/OwnedItems.h"

#include "base/Json.h"
#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"

namespace veloria {

namespace {

constexpr const char* recordKey = "shop_info";

// Where a kind is kept: its members of the record, and the preference of the chosen one.
struct Place {
  models::GiftRewardType kind;
  const char* owned;
  const char* selected = nullptr;
  const char* preference = nullptr;
};

using enum models::GiftRewardType;
// For avatar 7, {"AB":[3]} becomes {"AB":[3,7],"AS":7}, and "avatarselected" is set to 7. Dice
// have no separate preference, and sticker packs can only be owned, not chosen.
constexpr std::array places = {
    Place{avatar, "AB", "AS", "avatarselected"},
    Place{back_card, "BB", "BS", "backcardselected"},
    Place{front_card, "FC", "FS", "frontcardselected"},
    Place{uno_front_card, "UC", "US", "unocardselected"},
    Place{fourstones_front_card, "FSC", "FSS", "fourstonescardselected"},
    Place{shelem_front_card, "SHC", "SHS", "shelemcardselected"},
    Place{border, "LBB", "LBS", "bought_border"},
    Place{dice, "BD", "SD"},
    Place{sticker_pack, "SPB"},
};

}  // namespace

bool OwnedItems::Add(models::GiftRewardType kind, int id) {
  const auto* place = std::ranges::find(places, kind, &Place::kind);
  if (place == places.end()) return false;
  Json record;
  log::Guard(recordKey, [&] { record = Json::Parse(Preferences::GetString(recordKey, "{}")); });
  // Saved text that can't be parsed or is no record is replaced by an empty record, so that the
  // new thing can still be added.
  if (!record.IsRecord()) record = Json::Record();
  const Json* present = record.Find(place->owned);
  Json::List owned = present && present->IsList() ? present->Entries() : Json::List();
  // A thing that is already owned isn't listed twice, but it still becomes the chosen one below.
  if (std::ranges::find(owned, Json(id)) == owned.end()) owned.emplace_back(id);
  record.Set(place->owned, Json(std::move(owned)));
  if (place->selected) record.Set(place->selected, id);
  PlayerData::Save(recordKey, record.Write());
  if (place->preference) PlayerData::Save(place->preference, id);
  return true;
}

}  // namespace veloria
