/*
 * Builds the shop catalogue from the "shopping_center" entry of the app configuration. Reading
 * goes down from shops to their steps and on to the rewards, with one reader function for each
 * level. Numbers stay texts until a `Step` method is asked for them, so a malformed price doesn't
 * stop the catalogue from loading but throws when it is used. Nothing is cached: each lookup reads
 * the whole catalogue again.
 */
#include "services/settings/ShoppingCenter.h"

#include "base/Error.h"
#include "base/FindBy.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "services/settings/Configuration.h"

namespace veloria {

namespace {

using Shop = ShoppingCenter::Shop;
using Step = ShoppingCenter::Step;

std::string TextOf(const Json& record, std::string_view key) { return record.GetChecked(key, ""); }

// Only an empty text gives the fallback. "0" is a real value and gives 0.
int NumberOf(const std::string& text, int fallback) { return text.empty() ? fallback : ParseNumber<int>(text); }

// Reads a list from the JSON description of the shops. If the list is missing, the result is empty.
template <typename Item>
std::vector<Item> ReadList(const Json& record, std::string_view key, Item (*read)(const Json&)) {
  std::vector<Item> items;
  // A list that is present but null is treated like a missing one.
  if (const Json* list = record.Find(key); list && !list->IsNull()) {
    for (const Json& entry : list->Entries()) items.push_back(read(entry));
  }
  return items;
}

ShoppingCenter::Reward ReadReward(const Json& json) { return {TextOf(json, "item"), TextOf(json, "item_count")}; }

Step ReadStep(const Json& json) {
  return {.discount = TextOf(json, "discount"),
          .id = TextOf(json, "id"),
          .item_type = TextOf(json, "item_type"),
          .name = TextOf(json, "name"),
          .price = TextOf(json, "price"),
          .currency = TextOf(json, "currency"),
          .rewards = ReadList(json, "rewards", &ReadReward)};
}

Shop ReadShop(const Json& json) {
  return {.description = TextOf(json, "description"),
          .end_date = TextOf(json, "end_date"),
          .name = TextOf(json, "name"),
          .price = TextOf(json, "price"),
          .start_date = TextOf(json, "start_date"),
          .steps = ReadList(json, "steps", &ReadStep),
          .type = TextOf(json, "type"),
          .uid = TextOf(json, "uid")};
}

}  // namespace

const ShoppingCenter::Reward* Step::Find(std::string_view item) const { return FindBy(rewards, &Reward::item, item); }

int Step::Price() const { return NumberOf(price, 0); }

int Step::Discount(int fallback) const { return NumberOf(discount, fallback); }

// The fallback serves two cases: the pack has no such reward, or the reward has an empty amount.
int Step::Count(std::string_view item, int fallback) const {
  const Reward* reward = Find(item);
  return reward ? NumberOf(reward->item_count, fallback) : fallback;
}

ShoppingCenter ShoppingCenter::Read(const Json& json) {
  json.Members();
  return {ReadList(json, "shops", &ReadShop)};
}

std::optional<ShoppingCenter> ShoppingCenter::Read() {
  std::optional<ShoppingCenter> center;
  if (const Json* json = Configuration::AppData().Find("shopping_center"); json && !json->IsNull()) {
    // If reading throws, the assignment is never reached and `center` stays empty. One unreadable
    // shop therefore costs the whole catalogue.
    log::Guard("Shopping center", [&] { center = Read(*json); });
  }
  return center;
}

std::optional<Shop> ShoppingCenter::FindShop(std::string_view name) {
  const std::optional<ShoppingCenter> center = Read();
  const Shop* shop = center ? FindBy(center->shops, &Shop::name, name) : nullptr;
  // The shop is copied because `shop` points into `center`, which is gone once this function
  // returns.
  return shop ? std::optional(*shop) : std::nullopt;
}

TwoNames TwoNames::Split(const std::string& text) {
  const std::size_t middle = text.find('_');
  if (middle == std::string::npos) throw Error("\"" + text + "\" is no name in two languages");
  // The second name ends at the next "_" or at the end of the text: "a_b_c" gives "a" and "b".
  // Without another "_", the length comes out huge, and `substr` cuts it to what is left.
  return {text.substr(0, middle), text.substr(middle + 1, text.find('_', middle + 1) - middle - 1)};
}

}  // namespace veloria
