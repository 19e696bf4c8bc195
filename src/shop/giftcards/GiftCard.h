#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "shop/giftcards/GiftCardPrices.h"
#include "ui/Panels.h"

namespace veloria {

class Image;
class Text;
class Translation;

// A row in the form for a gift card, in which the player chooses the amount of one gift, such as coins.
class GiftCardRow : public Component {
 public:
  enum class type { coin, ticket, vip };

  int kind = 0;
  int increaseCount = 1;  // how many coins, tickets or VIP days one tap on the plus or minus button adds or removes
  Ref<Text> countUi;
  Ref<Text> sumUi;
  Ref<Image> currency;
  Ref<Object> discountObj;
  Ref<Text> discountText;

  int count = 0;

  void IncreaseItem() { Change(increaseCount); }
  void DecreaseItem() { Change(-increaseCount); }
  void Show();
  GiftCardPrices::Fee Fee() const;
  bool IsTicketPrice() const;

  static void Describe(Type& type);

 private:
  void Change(int step);
};

// The form in which a player fills a gift card with coins, tickets and VIP+ days. The card is for anybody who gets its
// code, for all members of the player's clan, or for the player whose profile is open.
class GiftCard : public Component {
 public:
  static inline Ref<GiftCard> instance;

  // The rows of the gift card form in which the player chooses the amounts of coins, tickets and VIP days.
  std::vector<Ref<GiftCardRow>> currencies;
  Ref<Translation> title;  // the title that tells who gives the gift card
  Ref<Object> getLastCardButtonObj;
  Ref<Object> whose;  // the buttons that choose whether a friend or the clan gets the card
  Ref<Object> clanGiftImage;
  Ref<Object> friendGiftImage;
  Ref<Translation> way;  // the text that explains how the gift card reaches its receiver
  Ref<Object> souvenirButton;
  Ref<Text> coinSum;
  Ref<Text> ticketSum;
  // The labels on the picture of the gift card with the chosen amounts of coins, tickets and VIP days.
  std::vector<Ref<Text>> shownCounts;

  enum Origin { Menu = 1, Profile = 2 };
  static void OpenGiftCardPanel(int openFrom);
  // The player who will receive the gift card, if the form was opened from their profile.
  struct Receiver {
    std::string id;
    std::string vnnToken;
    std::string fcmToken;
  };
  static inline Receiver receiver;

  struct Price {
    int coins = 0;
    int tickets = 0;
  };
  Price Sum() const;
  void ShowSum();
  void GiftForClan() { SetClanGift(true); }
  void GiftForFriend() { SetClanGift(false); }
  void ShowLastGiftCard();
  void OnClickOpenSouvenirPanel();
  void Buy();
  // Orders the gift card with the amounts that the player has chosen.
  void GiveGiftCardFromShop();

  static void Describe(Type& type);

 private:
  void SetClanGift(bool isForClan);
  int Receivers() const;
  void Sell();

  bool isFromProfile_ = false;
  bool isClanGift_ = false;
  // For which player the form was last filled in; the id is empty for a card without a certain receiver. There is no
  // value once the card was bought, so that the next form begins empty.
  std::optional<std::string> filledFor_;
};

// Shows a gift card's code, which the player can copy and send to somebody.
class GiftCodePanel : public Component, public BackListener {
 public:
  static inline Ref<GiftCodePanel> instance;

  // The last gift card code that the player has copied, or whose panel they have closed. A code whose panel was hidden
  // by another page doesn't count as read.
  static inline std::string lastRead;
  Ref<Text> code;

  static bool IsOpen() { return instance && instance->IsShown(); }
  static void Open(const std::string& giftCode);
  void Copy();
  void OnBack() override;
  static void Describe(Type& type);
};

}  // namespace veloria
