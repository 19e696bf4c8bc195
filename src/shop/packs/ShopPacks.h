#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "services/settings/ShoppingCenter.h"

namespace veloria {

// A pack that the shop sells, such as a pack of coins. Its id and picture are in the file assets/shop.json; its content
// and price come from the app configuration. Without a configuration nothing is sold.
struct ShopPack {
  std::string id;
  Picture picture;
  float usdPrice = 0;
  int price = 0;
  bool isTicketPrice = false;
  int discount = 0;  // the discount on this pack of the shop, in percent
  int tournamentPoint = 0;
  Words name;

  int Coins() const { return isTicketPrice ? 0 : price; }
  int Tickets() const { return isTicketPrice ? price : 0; }
};

struct CoinPackInfo : ShopPack {
  int coin = 0;
};

struct TicketInfo : ShopPack {
  int ticket = 0;
  int realTicket = 0;  // during a sale: how many tickets the player would normally get for the price of this pack
  int greenVerification = 0;
};

struct DonateTicketInfo : ShopPack {
  int ticket = 0;
};

struct LuckyInfo : ShopPack {
  int lucky = 0;
};

// A box that contains several kinds of things, such as coins, tickets and avatars.
struct ShopOfferPackInfo : ShopPack {
  int coin = 0;
  int lucky = 0;
  int avatar = 0;    // how many avatars this box from the shop contains
  int backCard = 0;  // how many card backs this box from the shop contains
  int vip = 0;       // how many days of the VIP+ membership this box from the shop contains
  std::string avatarRange;
};

// A box of the daily offer, which is sold for a few hours.
struct OfferPackInfo : ShopPack {
  int realPrice = 0;
  int coin = 0;
  int ticket = 0;
  int lucky = 0;
  int availabilityTime = 0;  // for how many seconds the shop sells this box of the daily offer
  std::string avatarRange;
};

class ShopPacks {
 public:
  std::vector<CoinPackInfo> coinpackInfo;
  std::vector<TicketInfo> ticketInfo;
  std::vector<DonateTicketInfo> donateTicketInfo;
  std::vector<LuckyInfo> luckyInfo;
  std::vector<ShopOfferPackInfo> shopOfferPackInfos;
  std::vector<OfferPackInfo> offerPackInfo;
  std::optional<ShoppingCenter> shopping_center;

  // The list of everything that the main shop sells, from the app configuration; null if it is missing.
  const ShoppingCenter::Shop* activeShop() const;

  // Reads the prices of all packs and of the VIP membership from the app configuration. A pack that can't be read keeps
  // its old price.
  void GetShopData();

 private:
  void ReadPacks();
  bool ReadPack(const ShoppingCenter::Step& step);
};

}  // namespace veloria
