#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/Words.h"
#include "economy/Economy.h"
#include "engine/draw/Picture.h"

namespace veloria {

// The kinds of packs that the game sells. Other programs know these numbers, too.
enum class ItemType {
  Coin,
  DailyOfferPack,
  VelorOffer,
  Lucky,
  VIP,  // VIP+
  OfferPack,
  Ticket,
  GiftCard,
  DonateTicket,
  VIPm,  // plain VIP
  Sticker,
  GoldenSpin,
  PiggyBank,
  NewbieOffer,
  ProfileVisitor,
  ChatPack = 16,
  TournamentBooster
};

// Something that is for sale, with its price, as the player is asked about it.
struct Sale {
  Words title;  // the name of the thing
  Picture picture;
  int coins = 0;  // the price; if both coins and tickets are set, the player pays both
  int tickets = 0;
  // What the money is spent on, reported to the back end and to analytics, such as "Avatar_7". For a pack this is its
  // id.
  std::string sink;
  // The currencies that the purchase brings. Nothing is sold if a part would exceed the limit of the player's balance.
  int bringsCoins = 0;
  int bringsTickets = 0;
  int bringsDonateTickets = 0;
  // The question by which the player confirms the purchase. By default it is the one for packs.
  Words question{.fa = "آیا از خرید این بسته مطمئن هستید؟", .en = "Are you sure you want to buy this pack?"};
};

// The only way in which the game sells things. Checkout refuses what isn't available or can't be paid, asks the player,
// takes the price, and gives the goods. Price and goods are stored together, whatever the goods lead to.
//
// Code that sells packs registers once how a pack of its kind is found and given. Then any button can sell such a pack
// by its id:
//
//   const bool isSold = Checkout::Know(
//       ItemType::PiggyBank,
//       {.find = [](const std::string& id) -> std::optional<Sale> {
//          const PiggyStepInfo* jar = FindBy(stepInfos, &PiggyStepInfo::id, id);
//          if (!jar) return std::nullopt;
//          return Sale{.title = {.fa = "قلک", .en = "Piggy bank"}, .picture = jar->picture, .coins = jar->price,
//                      .bringsTickets = jar->targetTicket};
//        },
//        .give = [](const std::string& id) { Economy::IncreaseTicket(TicketsOf(id), id); }});
//
//   Checkout::Buy("piggy_small", ItemType::PiggyBank);
//
// Some goods can only be made by a server. Then `give` starts a trade. If the server may refuse it, the trade carries
// the price and returns it in that case. The kind names its trade. While that trade is open, no other pack of this kind
// is sold, because it would look like the first one.
class Checkout {
 public:
  struct Kind {
    // Finds the pack as it is sold now. Gives nothing if there is no pack with this id.
    std::function<std::optional<Sale>(const std::string& id)> find;
    // Gives the pack to the player, whoever has paid for it. Also shows the popups and sends the requests that belong
    // to the pack.
    std::function<void(const std::string& id)> give;
    // Whether the player may have the pack. If not, this function has told the player why. Without this function every
    // player may have it.
    std::function<bool(const std::string& id)> mayHave = {};
    std::string trade = {};  // the name of the trade that `give` starts, if it starts one
    // The name of this kind in analytics, used if a pack is missing.
    std::string name = {};
  };
  static bool Know(ItemType itemType, Kind kind);

  // Sells a pack of a registered kind. `onBought` is called when the player has it.
  static void Buy(const std::string& id, ItemType itemType, std::function<void()> onBought = {});
  // Gives a pack without payment, together with everything that buying a pack leads to. Gives false if that has failed.
  static bool ShopGiveItems(const std::string& id, ItemType itemType);

  // Sells something that isn't a pack of a registered kind. `find` describes it, before the question and again after
  // the player's yes. If the thing isn't available any more, `find` tells the player so and gives nothing. `give` tells
  // whether the player has got the thing. If not, the price is returned.
  static void Sell(std::function<std::optional<Sale>()> find, std::function<bool()> give);

  // Whether the player has enough money. If not, they are told, and shown the way to the shop.
  static bool CanPay(int coins, int tickets);
  // Whether the player's balances have room for everything that a sale brings, after its price is paid. If not, the
  // player is told.
  static bool Fits(const Sale& sale);
  // Takes a price from the player's balance, as `Sell` does.
  static void Pay(int coins, int tickets, const std::string& sink);
  // Returns the price to a player who didn't get what they paid for.
  static void GiveBack(int coins, int tickets);

  // Remembers that the player has got tickets. The last five such gifts are kept.
  static void SaveLastTicketGet(int value);
};

}  // namespace veloria
