#pragma once

#include <span>

#include "checkout/Checkout.h"
#include "engine/Component.h"
#include "shop/packs/ShopPacks.h"

namespace veloria {

class Image;
class KeyPrice;
class Text;
class TournamentBadgeHelper;
class Translation;

// A pack of coins, tickets or lucky cards with its price. A tap buys it.
class PackTile : public Component {
 public:
  Ref<Object> caption;  // the name, beside which there is room for the mark of a sale
  Ref<Translation> fullName;
  Ref<Object> besideSale;
  Ref<Image> picture;
  Ref<Text> amount;
  Ref<Text> realTicket;  // the amount that the same price brought before
  Ref<Object> verificationObject;
  Ref<Translation> verificationText;
  Ref<Object> discountIcon;
  Ref<Text> discountText;
  Ref<Object> pointsPlace;
  Ref<TournamentBadgeHelper> points;
  Ref<KeyPrice> key;

  void Init(const CoinPackInfo& pack) { Show(pack, ItemType::Coin, pack.coin); }
  void Init(const LuckyInfo& pack) { Show(pack, ItemType::Lucky, pack.lucky); }
  void Init(const DonateTicketInfo& pack) { Show(pack, ItemType::DonateTicket, pack.ticket); }
  void Init(const TicketInfo& pack);
  // Makes the tiles of a row equally high, with their amounts at one height, even if only one of them has a name or
  // brings points.
  static void Align(std::span<PackTile* const> row);
  void Buy() { Checkout::Buy(id_, kind_); }

  static void Describe(Type& type);

 private:
  void Show(const ShopPack& pack, ItemType kind, int count);

  std::string id_;
  ItemType kind_ = ItemType::Coin;
};

}  // namespace veloria
