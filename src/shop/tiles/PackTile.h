#pragma once

#include <span>

#include "engine/Component.h"
#include "shop/checkout/Checkout.h"
#include "shop/packs/ShopPacks.h"

namespace veloria {

class Image;
class KeyPrice;
class Text;
class TournamentBadgeHelper;
class Translation;

// The shop's tile for a pack of coins, tickets or lucky cards with its price. A tap buys the pack.
class PackTile : public Component {
 public:
  Ref<Object> caption;  // the heading with the pack's name, which leaves room for the "sale" sign
  Ref<Translation> fullName;
  Ref<Object> besideSale;
  Ref<Image> picture;
  Ref<Text> amount;
  Ref<Text> realTicket;  // during a sale: how many tickets the player would normally get for the price of this pack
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
  // Gives all packs in a row of the shop the same height, with their amounts on one line, even if only some of them
  // have a name or bring tournament points.
  static void Align(std::span<PackTile* const> row);
  void Buy() { Checkout::Buy(id_, kind_); }

  static void Describe(Type& type);

 private:
  void Show(const ShopPack& pack, ItemType kind, int count);

  std::string id_;
  ItemType kind_ = ItemType::Coin;
};

}  // namespace veloria
