/*
 * Loads the shop's data and connects the shop with the rest of the game. A start step runs Init,
 * which applies the configured border values, loads packs and shelves, and raises `changed` so
 * that listeners can show them. Other parts of the game reach the shop through the ShopDoor object
 * here, which forwards to the screen, the gift cards and the auction. Later events from
 * tournaments, asset bundles and ShopInfo refresh the shelves or are passed on through `changed`.
 */
#include "shop/ShopManager.h"

#include "ads/GameAds.h"
#include "base/AtStart.h"
#include "base/FindBy.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Preferences.h"
#include "player/tournament/TournamentManager.h"
#include "services/packs/AssetBundleManager.h"
#include "services/settings/Configuration.h"
#include "shop/FreeCoinPause.h"
#include "shop/ShopScreen.h"
#include "shop/auction/AuctionPanel.h"
#include "shop/auction/UniqueAvatarManager.h"
#include "shop/borders/BorderCounter.h"
#include "shop/giftcards/GiftCard.h"
#include "shop/membership/VipPanel.h"
#include "shop/offers/DailyOffer.h"
#include "shop/offers/SpecialOffer.h"
#include "ui/doors/ShopDoor.h"

namespace veloria {

VELORIA_COMPONENT(ShopManager)

namespace {

class ShopDoorKeeper final : public ShopDoor {
 public:
  // The file's static object registers itself as the door while static objects are constructed, so
  // the constructor does nothing but store the pointer.
  ShopDoorKeeper() { instance = this; }
  void Open(int tabIndex, int position) override { ShopScreen::OpenFromChat(tabIndex, position); }
  void ChooseBorder(int index, bool isTicket) override { BorderCounter::ChoiceBorder(index, isTicket); }
  void OpenGiftCards(const std::string& playerId, const std::string& vnnToken) override {
    GiftCard::receiver = {playerId, vnnToken};
    GiftCard::OpenGiftCardPanel(GiftCard::Profile);
  }
  void HearOfHigherBid() override { UniqueAvatarManager::instance->SetData(); }
  void OpenAuction() override { AuctionPanel::Open(); }
  std::optional<Offer> SpecialOffer() const override {
    // The namespace is needed here because the member function SpecialOffer hides the class of the
    // same name.
    const auto& offer = veloria::SpecialOffer::instance;
    if (!offer || !offer->IsOnSale()) return std::nullopt;
    const SpecialPack& pack = offer->offerPack;
    return Offer{pack.title.fa, pack.description.fa, pack.coinAmount, pack.ticketAmount, pack.avatarIndex};
  }
  void OpenSpecialOffer() override { veloria::SpecialOffer::instance->OpenSpecialOffer(); }
} shopDoor;

VELORIA_AT_START {
  StartSteps::Register("ShopManager.Init", [] { ShopManager::instance->Init(); });
}

}  // namespace

void ShopManager::Describe(Type& type) {
  VELORIA_OPERATIONS(ShopManager, Open, OpenAt, OpenLucky, OpenGiftTickets, OpenVip, OpenGiftCard);
}

void ShopManager::Awake() {
  // Passes tournament changes on to those who listen to the shop.
  TournamentManager::changed.Add(*this, [] { changed.Invoke(); });
  ShopInfo::changed.Add(*this, [this] { shelves.DropOwned(); });
  AssetBundleManager::extended.Add(*this, [this] { shelves.Init(); });
  GameAds::shopOpened.Add(*this, [](bool isForAvatars) { ShopScreen::OpenShelf(isForAvatars ? "avatars" : "backs"); });
}

// Loads the shop in several steps. If one of them fails, the others still run, so that a wrong price can't keep the
// player's own avatars and cards from being loaded.
void ShopManager::Init() {
  log::Guard("LoadBorderInfos Err", [&] { LoadBorderInfos(); });
  log::Guard("ShopManager Init Error", [&] { GetShopData(); });
  log::Guard("ShopManager Init Error", [&] { ShopInit(); });
  FreeCoinPause::CheckFreeCoinTime();
  log::Guard("LoadOfferPack", [] { DailyOffer::instance->LoadOfferPack(); });
}

void ShopManager::ShopInit() {
  // The order matters: the event comes last because listeners such as ShopScreen read the pack
  // lists as soon as it is raised.
  ShopInfo::instance->LoadShopData(false);
  shelves.Init();
  changed.Invoke();
}

void ShopManager::OpenAt(std::string tab) { ShopScreen::Open().OpenShopTap(tab); }

void ShopManager::OpenLucky() {
  OpenAt("Coin");
  // OpenAt has set ShopScreen::instance through ShopScreen::Open, so it can be used here.
  // CoinTarget then scrolls from the top of the page to the lucky packs.
  ShopScreen::instance->CoinTarget();
}

void ShopManager::OpenGiftTickets() {
  OpenAt("Tickets");
  ShopScreen::instance->DonateTicketTarget();
}

void ShopManager::OpenVip() { VipPanel::OnClickVipInfo(); }

void ShopManager::OpenGiftCard() { GiftCard::OpenGiftCardPanel(GiftCard::Menu); }

void ShopManager::GivePoints(int points, const char* resource) {
  if (!TournamentManager::isTournamentRunning || points <= 0) return;
  TournamentManager::SetScoreWithoutPercent(points, resource, true);
}

int ShopManager::GiveChosenAvatar() {
  // The id comes from Preferences, so the drawn avatar must be stored there before this is called.
  const int id = Preferences::GetInt("bought_avatar");
  CosmeticKind::Of(ShopItemType::Avatar).Grant(id);
  return id;
}

int ShopManager::GiveChosenBack() {
  const int id = Preferences::GetInt("bought_back");
  CosmeticKind::Of(ShopItemType::BackCard).Grant(id);
  return id;
}

// Overwrites the values of known borders with those from the "border_info" record. Empty game data
// leaves the borders unchanged without a message, while a missing record is logged as an error.
void ShopManager::LoadBorderInfos() {
  const std::vector<Challenge>& data = Configuration::GameData();
  if (data.empty()) return;
  const Challenge* record = Challenge::Find(data, "border_info");
  if (!record) return log::Error("border_info Key Not Found In GameData");
  for (const Challenge::Step& step : record->steps) {
    // The name of a step is the index of its border. An entry without a matching border is
    // skipped, and the remaining entries are still applied.
    BorderInfo* border = FindBy(ShopInfo::instance->borderInfos, &BorderInfo::index, IntegerOrNone(step.name));
    if (!border) {
      log::Warning("borderInfo With Id [" + step.name + "] NotFound!");
      continue;
    }
    // Hands the border's present value to Number as the fallback, so that a key which the record
    // lacks leaves that value as it was.
    const auto read = [&](const char* key, int& value) { value = step.Number(key, value); };
    // A price of 0 is accepted; a negative result keeps the old price.
    if (const int price = IntegerOrNone(step.price); price >= 0) border->price = price;
    read("item_count", border->itemCount);
    read("min_cap", border->minCap);
    read("discount", border->discount);
    read("coin_discount", border->coinDiscount);
    read("coin_price", border->coinPrice);
    read("verification", border->verificationTime);
    read("vip", border->vipBonus);
    read("tournament_point", border->tournamentPointAmount);
    int isEnabled = border->canShow;
    read("enable", isEnabled);
    // The flag passes through an int, and just the value 1 shows the border: 0 or 2 hides it.
    border->canShow = isEnabled == 1;
    int buyType = static_cast<int>(border->buyType);
    read("border_type", buyType);
    // The range check keeps numbers without a matching purchase type out of the enum. With 3, for
    // example, the border keeps its former type.
    if (buyType >= 0 && buyType <= 2) border->buyType = static_cast<BorderBuyType>(buyType);
  }
}

}  // namespace veloria
