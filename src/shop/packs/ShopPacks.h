#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "settings/ShoppingCenter.h"

namespace veloria {

// What the main shop sells, by kind. Ids and pictures come with the game (assets/shop.json), content and prices with
// the configuration; without a configuration the packs have no price, and nothing is sold.
struct ShopPack {
  std::string id;
  Picture picture;
  float usdPrice = 0;
  int price = 0;
  bool isTicketPrice = false;
  int discount = 0;  // in per cent, as the tile shows it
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
  int realTicket = 0;  // the smaller number of tickets that the same price brought before the sale
  int greenVerification = 0;
};

struct DonateTicketInfo : ShopPack {
  int ticket = 0;
};

struct LuckyInfo : ShopPack {
  int lucky = 0;
};

// A box with a bit of everything.
struct ShopOfferPackInfo : ShopPack {
  int coin = 0;
  int lucky = 0;
  int avatar = 0;    // how many avatars it brings
  int backCard = 0;  // how many card backs it brings
  int vip = 0;       // in days of VIP+
  std::string avatarRange;
};

// A box that is sold for a few hours.
struct OfferPackInfo : ShopPack {
  int realPrice = 0;
  int coin = 0;
  int ticket = 0;
  int lucky = 0;
  int availabilityTime = 0;  // in seconds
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

  // The configuration's record of the main shop; null when it has none.
  const ShoppingCenter::Shop* activeShop() const;

  // Takes over the prices of the present configuration, including those of VIP. A pack that can't be read stays as it
  // is and doesn't keep others from being read.
  void GetShopData();

 private:
  void ReadPacks();
  bool Take(const ShoppingCenter::Step& step);
};

}  // namespace veloria
