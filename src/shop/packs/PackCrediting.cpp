/*
 * Registers functions for each item type at program start, through which `Checkout` looks up a
 * pack by its id and hands over its contents. The lookups return nothing for an unknown id,
 * whereas the giving functions dereference what they find, so they may only run for an id that is
 * in the list. Both read the same lists in `ShopManager` and `VipManager`, so a pack has to stay
 * there between the two calls. Each giving function credits the player and passes the rewards to
 * the gift panel.
 */
#include <algorithm>

#include "base/AtStart.h"
#include "base/FindBy.h"
#include "base/Numbers.h"
#include "base/Words.h"
#include "player/economy/UserAudienceManager.h"
#include "player/economy/VerificationManager.h"
#include "player/economy/VipManager.h"
#include "rewards/GiftPanelUIHelper.h"
#include "services/analytics/AppMetricaManager.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "shop/ShopManager.h"
#include "shop/checkout/Checkout.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

// This file tells the class `Checkout`, which handles all purchases, the prices of the shop's packs, and how the player
// gets their contents.

namespace veloria {

namespace {

using Currency = GameAnalyticsCurrencyType;
using Group = UserAudienceManager::GroupType;
using enum GiftRewardType;

// Returns a function that finds a pack of this kind by its id, and tells its price and the name by which messages to
// the player call it. A pack is named after its content, such as "100 coins", and a box has a name of its own.
template <typename Pack>
auto Finder(std::vector<Pack> ShopPacks::* packs, int Pack::* count, const Words& unit, int Sale::* brings = nullptr) {
  // The captures are copies, so the function stays usable after the arguments of the registration
  // are gone. The list itself is read from `ShopManager` at each call, so packs that were read
  // again in the meantime are found with their new price.
  return [=](const std::string& id) -> std::optional<Sale> {
    const Pack* pack = FindBy((*ShopManager::instance).*packs, &Pack::id, id);
    // A pack has the price 0 until the app configuration sets one, and counts as not for sale
    // until then.
    if (!pack || pack->price < 1) return std::nullopt;
    const std::string number = FormatInteger(pack->*count);
    // An empty unit marks a kind whose packs have names of their own, as in the registration of
    // `OfferPack`.
    Sale sale{.title = unit.fa.empty() ? pack->name : Words{.fa = number + " " + unit.fa, .en = number + " " + unit.en},
              .picture = pack->picture,
              .coins = pack->Coins(),
              .tickets = pack->Tickets()};
    // Kinds that bring a currency tracked in `Sale` pass the member to fill. Lucky cards pass
    // none, so their sale leaves these members at their defaults.
    if (brings) sale.*brings = pack->*count;
    return sale;
  };
}

// Expects the id to be in the list, because the end of the list must not be dereferenced. The
// result refers to the list's own element, so it becomes invalid when `ReadPacks` replaces the
// lists.
template <typename Pack>
const Pack& PackOf(const std::vector<Pack>& packs, const std::string& id) {
  return *std::ranges::find(packs, id, &Pack::id);
}

// Reports income under the common kind "Shop". The source tells apart where the same currency came
// from: coins from a coin pack are "SoloCoin", those from a box are "OfferPack".
void Report(Currency currency, int amount, const char* source) {
  GameAnalyticsUtil::NewResourceEvent(FlowType::Source, currency, static_cast<float>(amount), "Shop", source);
}

void ShowSuccess(std::vector<GiftPanelReward> rewards) {
  GiftPanelUIHelper::Init(rewards, {.fa = "خرید موفق", .en = "Successful purchase"});
}

void Congratulate(std::vector<GiftPanelReward> rewards) { GiftPanelUIHelper::Init(rewards, congratulations); }

void GiveCoins(const std::string& id) {
  const CoinPackInfo& pack = PackOf(ShopManager::instance->coinpackInfo, id);
  ShopManager::GivePoints(pack.tournamentPoint, "Shop_Coin");
  Economy::IncreaseCoin(pack.coin, "Shop");
  Report(Currency::Coin, pack.coin, "SoloCoin");
  ShowSuccess({{coin, std::to_string(pack.coin)}});
}

void GiveLucky(const std::string& id) {
  const LuckyInfo& pack = PackOf(ShopManager::instance->luckyInfo, id);
  Economy::IncreaseLucky(pack.lucky);
  Report(Currency::Lucky, pack.lucky, "SoloLucky");
  ShowSuccess({{lucky, std::to_string(pack.lucky)}});
}

// Players are grouped by the largest pack that they have bought, and the back end chooses their offers by this group.
// Moves the buyer of this pack to the right group.
void MoveToGroup(const std::string& id) {
  // In each row the last group is the one that the buyer joins, and those before it are the ones
  // they leave. A row needs at least one group, because the code below takes its last element.
  static const std::vector<std::pair<std::string, std::vector<Group>>> groups = {
      {"ticket_n_small", {Group::tiny_buyer}},
      {"ticket_n_medium", {Group::tiny_buyer}},
      {"ticket_n_big", {Group::tiny_buyer}},
      {"ticket_n_s_small", {Group::tiny_buyer, Group::normal_buyer}},
      {"ticket_n_s_medium", {Group::tiny_buyer, Group::normal_buyer, Group::wale_buyer}},
      {"ticket_n_s_big", {Group::tiny_buyer, Group::normal_buyer, Group::wale_buyer, Group::big_wale_buyer}},
      {"donate_ticket_small", {Group::tiny_supporter}},
      {"donate_ticket_medium", {Group::tiny_supporter, Group::normal_supporter}},
      {"donate_ticket_big", {Group::tiny_supporter, Group::normal_supporter, Group::great_supporter}}};
  const auto* found = FindBy(groups, &std::pair<std::string, std::vector<Group>>::first, id);
  if (!found) return;
  const std::vector<Group>& row = found->second;
  // For "ticket_n_s_medium" this drops `tiny_buyer` and `normal_buyer`, and then `wale_buyer` is
  // set. With a single group the range is empty and nothing is dropped.
  std::for_each(row.begin(), row.end() - 1, UserAudienceManager::DropUserGroup);
  UserAudienceManager::SetUserGroup(row.back());
}

void GiveTickets(const std::string& id) {
  const TicketInfo& pack = PackOf(ShopManager::instance->ticketInfo, id);
  Economy::IncreaseTicket(static_cast<float>(pack.ticket), "Shop");
  // A pack without verification days makes no call here, so buying it doesn't touch the player's
  // verification.
  if (pack.greenVerification > 0) VerificationManager::SetVerification(pack.greenVerification, true);
  Checkout::SaveLastTicketGet(pack.ticket);
  ShopManager::GivePoints(pack.tournamentPoint, "Shop_Ticket");
  Congratulate({{ticket, std::to_string(pack.ticket)}});
  Report(Currency::Ticket, pack.ticket, "Ticket");
  MoveToGroup(id);
}

// Donate tickets are credited through a call of their own, and don't change the amount that
// `GiveTickets` saves as the last ticket purchase.
void GiveDonateTickets(const std::string& id) {
  const DonateTicketInfo& pack = PackOf(ShopManager::instance->donateTicketInfo, id);
  Economy::IncreaseDonateTicket(pack.ticket, "Shop");
  Congratulate({{ticket_donate, std::to_string(pack.ticket)}});
  ShopManager::GivePoints(pack.tournamentPoint, "Shop_DonateTicket");
  MoveToGroup(id);
}

// Serves both VIP item types, since the pack itself tells its tier. A pack of 30 days with
// `isVipm` gets the English title "VIP, 30 days". The price goes either to the coins or to the
// tickets, and the other one is 0.
std::optional<Sale> FindVip(const std::string& id) {
  const VipInfo* pack = FindBy(VipManager::vipInfo(), &VipInfo::ID, id);
  if (!pack) return std::nullopt;
  const std::string tier = pack->isVipm ? "VIP" : "VIP+";
  const std::string days = std::to_string(pack->validityDate);
  return Sale{.title = {.fa = days + " روز " + tier, .en = tier + ", " + days + " days"},
              .picture = Picture::Named(pack->isVipm ? "shop/crest-vip" : "shop/crest-vip-plus"),
              .coins = pack->isTicketPrice ? 0 : pack->price,
              .tickets = pack->isTicketPrice ? pack->price : 0};
}

void GiveVip(const std::string& id) {
  const VipInfo& pack = *FindBy(VipManager::vipInfo(), &VipInfo::ID, id);
  constexpr int shortPack = 15;
  VipManager::ActivateVip(pack.validityDate, pack.isVipm ? VipType::Normal : VipType::Plus, true);
  // Any plain VIP pack puts the buyer in this group, but a VIP+ pack does so only if it lasts 15
  // days. After buying 30 days of VIP+ the group stays as it was.
  if (pack.isVipm || pack.validityDate == shortPack) UserAudienceManager::SetUserGroup(Group::tiny_buyer);
  AppMetricaManager::ReportEvent(pack.isVipm ? "PurchaseVIP" : "PurchaseVIP+");
  Congratulate({{pack.isVipm ? vipm : vip, std::to_string(pack.validityDate)}});
}

// Gives the player what a box from the shop contains. That includes an avatar and a card back that they don't have yet,
// if there are any.
void GiveBox(const std::string& id) {
  // This is a copy, unlike in the other giving functions, so the contents stay valid even if the
  // shop's lists are replaced during the calls below.
  const ShopOfferPackInfo pack = PackOf(ShopManager::instance->shopOfferPackInfos, id);
  ShopManager& shop = *ShopManager::instance;
  if (pack.vip > 0) VipManager::ActivateVip(pack.vip, VipType::Plus);
  Economy::IncreaseCoin(pack.coin, "Shop");
  Economy::IncreaseLucky(pack.lucky);
  Report(Currency::Coin, pack.coin, "OfferPack");
  Report(Currency::Lucky, pack.lucky, "OfferPack");
  // The count is checked first, so nothing is picked for a box without an avatar. If no avatar can
  // be picked, the result is false and the reward is left out below. The same holds for the card
  // back.
  const bool hasAvatar = pack.avatar > 0 && CosmeticCounter::RandomAvatar(pack.avatarRange);
  const bool hasBack = pack.backCard > 0 && CosmeticCounter::RandomCard("");
  UIManager::instance->GoToMainMenu();
  std::vector<GiftPanelReward> rewards;
  // `GiveChosenAvatar` takes no argument, so the avatar has to be picked beforehand, as above. The
  // number it returns goes into the reward as text.
  if (hasAvatar) rewards.push_back({avatar, std::to_string(shop.GiveChosenAvatar())});
  if (hasBack) rewards.push_back({back_card, std::to_string(shop.GiveChosenBack())});
  rewards.push_back({lucky, std::to_string(pack.lucky)});
  if (pack.vip > 0) rewards.push_back({vip, std::to_string(pack.vip)});
  rewards.push_back({coin, std::to_string(pack.coin)});
  Congratulate(rewards);
}

// `VIP` and `VIPm` share their lookup and giving functions, and differ in that `VIPm` also has a
// condition, which ignores the id and asks `VipManager`. A box counts as bringing coins, although
// it can contain other things too.
VELORIA_AT_START {
  Checkout::Register(ItemType::Coin, {.find = Finder(&ShopPacks::coinpackInfo, &CoinPackInfo::coin,
                                                     {.fa = "سکه", .en = "coins"}, &Sale::bringsCoins),
                                      .give = GiveCoins,
                                      .name = "coin"});
  Checkout::Register(ItemType::Lucky, {.find = Finder(&ShopPacks::luckyInfo, &LuckyInfo::lucky,
                                                      {.fa = "کارت شانس", .en = "lucky cards"}),
                                       .give = GiveLucky,
                                       .name = "lucky"});
  Checkout::Register(ItemType::Ticket, {.find = Finder(&ShopPacks::ticketInfo, &TicketInfo::ticket,
                                                       {.fa = "بلیت", .en = "tickets"}, &Sale::bringsTickets),
                                        .give = GiveTickets,
                                        .name = "Ticket"});
  Checkout::Register(ItemType::DonateTicket,
                     {.find = Finder(&ShopPacks::donateTicketInfo, &DonateTicketInfo::ticket,
                                     {.fa = "بلیت حامی", .en = "donate tickets"}, &Sale::bringsDonateTickets),
                      .give = GiveDonateTickets,
                      .name = "DonateTicket"});
  Checkout::Register(ItemType::OfferPack,
                     {.find = Finder(&ShopPacks::shopOfferPackInfos, &ShopOfferPackInfo::coin, {}, &Sale::bringsCoins),
                      .give = GiveBox,
                      .name = "ShopOfferPack"});
  Checkout::Register(ItemType::VIP, {.find = FindVip, .give = GiveVip, .trade = VipManager::trade, .name = "VIP"});
  Checkout::Register(ItemType::VIPm, {.find = FindVip,
                                      .give = GiveVip,
                                      .mayHave = [](const std::string&) { return VipManager::CheckPlainVip(); },
                                      .trade = VipManager::trade,
                                      .name = "VIP"});
}

}  // namespace

}  // namespace veloria
