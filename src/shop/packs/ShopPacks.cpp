/*
 * Builds the shop's lists of packs in two passes: the asset file decides which packs exist, and
 * the app configuration then fills in their names, prices and contents. Entries are matched to
 * packs by id, and one that matches no pack adds nothing. VIP packs live in `VipManager`, so only
 * the second pass touches them. A pack that the configuration doesn't mention keeps the price 0,
 * which the rest of the shop treats as not for sale.
 */
#include "shop/packs/ShopPacks.h"

#include "base/FindBy.h"
#include "base/Json.h"
#include "base/Log.h"
#include "engine/platform/Assets.h"
#include "player/economy/VipManager.h"

namespace veloria {

namespace {

using Step = ShoppingCenter::Step;

// The `requires` checks let one function serve all kinds of packs: the selling time is read only
// for daily boxes, and the numbers of avatars and card backs only for the shop's boxes. Fields
// that aren't read here keep their defaults.
template <typename Pack>
std::vector<Pack> Read(const Json& list) {
  std::vector<Pack> packs;
  for (const Json& entry : list.Entries()) {
    Pack& pack = packs.emplace_back();
    pack.id = entry["id"].As<std::string>();
    pack.picture = Picture::Named(entry["picture"].As<std::string>());
    pack.usdPrice = entry.GetChecked("usd", 0.0f);
    if constexpr (requires { pack.availabilityTime; }) pack.availabilityTime = entry["seconds"].As<int>();
    if constexpr (requires { pack.backCard; }) {
      pack.avatar = entry.GetChecked("avatar", 0);
      pack.backCard = entry.GetChecked("backCard", 0);
    }
  }
  return packs;
}

// The main content of a pack has to be the first reward of its entry. If "tournament_point" came
// before the coins, the number of points would be taken for the number of coins.
int FirstCount(const Step& step) { return step.rewards.empty() ? 0 : step.Count(step.rewards.front().item); }

void Fill(CoinPackInfo& pack, const Step& step) { pack.coin = FirstCount(step); }

void Fill(DonateTicketInfo& pack, const Step& step) { pack.ticket = FirstCount(step); }

void Fill(LuckyInfo& pack, const Step& step) { pack.lucky = FirstCount(step); }

void Fill(TicketInfo& pack, const Step& step) {
  pack.ticket = FirstCount(step);
  pack.realTicket = step.Count("real_ticket", pack.realTicket);
  pack.greenVerification = step.Count("green_verification", pack.greenVerification);
}

// The numbers of avatars and card backs aren't set here; they come from the asset file.
void Fill(ShopOfferPackInfo& pack, const Step& step) {
  pack.coin = step.Count("coin");
  pack.lucky = step.Count("lucky");
  pack.vip = step.Count("vip");
  if (const auto* range = step.Find("avatar_range")) pack.avatarRange = range->item_count;
}

void Fill(OfferPackInfo& pack, const Step& step) {
  pack.coin = step.Count("coin", pack.coin);
  pack.ticket = step.Count("ticket", pack.ticket);
  pack.lucky = step.Count("lucky", pack.lucky);
  pack.realPrice = step.Count("real_price", pack.realPrice);
  if (const auto* range = step.Find("avatar_range")) pack.avatarRange = range->item_count;
}

void Fill(VipInfo& pack, const Step& step) {
  pack.price = step.Price();
  pack.coinPercent = step.Count("coin", pack.coinPercent);
  pack.xpPercent = step.Count("xp", pack.xpPercent);
  pack.cupPercent = step.Count("cup", pack.cupPercent);
  pack.isTicketPrice = step.currency == "ticket";
  // "vipm" wins over "vip", and the old duration stays if the entry has neither.
  pack.validityDate = step.Count("vipm", step.Count("vip", pack.validityDate));
}

// Copies the values that all kinds of packs have, such as name and price, from the app configuration.
template <typename Pack>
void FillAll(Pack& pack, const Step& step) {
  const Words names = Words::Split(step.name);
  // `Words::Split` separates a name that is written in two languages, and expects the English one first. The names of
  // packs begin with the Persian one, so the two are exchanged here.
  pack.name = {.fa = names.en, .en = names.fa};
  pack.price = step.Price();
  pack.isTicketPrice = step.currency == "ticket";
  pack.discount = step.Discount(pack.discount);
  pack.tournamentPoint = step.Count("tournament_point", pack.tournamentPoint);
  Fill(pack, step);
}

// Updates the pack that has the same id as this entry of the app configuration, and returns false if there is none. If
// the entry can't be read, the pack stays as it was.
template <typename Pack>
bool TakeAs(std::vector<Pack>& packs, const Step& step) {
  Pack* pack = FindBy(packs, &Pack::id, step.id);
  if (!pack) return false;
  // The changes go into a copy, so an exception while reading leaves this function before the pack
  // in the list is touched.
  Pack filled = *pack;
  FillAll(filled, step);
  *pack = std::move(filled);
  return true;
}

bool TakeAsVip(const Step& step) {
  VipInfo* pack = FindBy(VipManager::vipInfo(), &VipInfo::ID, step.id);
  if (!pack) return false;
  VipInfo filled = *pack;
  Fill(filled, step);
  *pack = std::move(filled);
  return true;
}

}  // namespace

// The pointer leads into `shopping_center`, so it must not be kept across a call of `GetShopData`,
// which replaces that object.
const ShoppingCenter::Shop* ShopPacks::activeShop() const {
  return shopping_center && !shopping_center->shops.empty() ? &shopping_center->shops.front() : nullptr;
}

void ShopPacks::ReadPacks() {
  const Json file = ReadAsset("shop.json");
  coinpackInfo = Read<CoinPackInfo>(file["coins"]);
  ticketInfo = Read<TicketInfo>(file["tickets"]);
  donateTicketInfo = Read<DonateTicketInfo>(file["donateTickets"]);
  luckyInfo = Read<LuckyInfo>(file["lucky"]);
  shopOfferPackInfos = Read<ShopOfferPackInfo>(file["boxes"]);
  offerPackInfo = Read<OfferPackInfo>(file["dailyBoxes"]);
}

void ShopPacks::GetShopData() {
  // This has to come first, because the entries below only update packs that are already in the
  // lists.
  ReadPacks();
  shopping_center = ShoppingCenter::Read();
  if (!activeShop()) return;
  for (const Step& step : activeShop()->steps) {
    log::Guard("The pack " + step.id, [&] { ReadPack(step); });
  }
}

// The search stops at the first list that has the id, so an id must not occur in two kinds of
// packs: the later one would never be updated.
bool ShopPacks::ReadPack(const Step& step) {
  return TakeAs(donateTicketInfo, step) || TakeAs(ticketInfo, step) || TakeAs(coinpackInfo, step) ||
         TakeAs(shopOfferPackInfos, step) || TakeAs(luckyInfo, step) || TakeAs(offerPackInfo, step) || TakeAsVip(step);
}

}  // namespace veloria
