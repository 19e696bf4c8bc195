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

// One kind of gift on the card.
class GiftCardRow : public Component {
 public:
  enum class type { coin, ticket, vip };

  int kind = 0;
  int increaseCount = 1;  // by how much a tap changes the amount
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

// The form with which a gift card is put together: coins, tickets and days of VIP+ for whoever gets its code, for all
// members of the player's clan, or for the player whose profile is open.
class GiftCard : public Component {
 public:
  static inline Ref<GiftCard> Instance;

  std::vector<Ref<GiftCardRow>> currencies;  // the rows for coins, tickets and VIP
  Ref<Translation> title;                    // who gives the card
  Ref<Object> getLastCardButtonObj;
  Ref<Object> whose;  // the choice between a friend and the clan
  Ref<Object> clanGiftImage;
  Ref<Object> friendGiftImage;
  Ref<Translation> way;  // tells how the card is sent
  Ref<Object> souvenirButton;
  Ref<Text> coinSum;
  Ref<Text> ticketSum;
  std::vector<Ref<Text>> shownCounts;  // the amounts on the card

  enum Origin { Menu = 1, Profile = 2 };
  static void OpenGiftCardPanel(int openFrom);
  // The player for whom a card from a profile is meant.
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
  // Orders the card that was put together.
  void GiveGiftCardFromShop();

  static void Describe(Type& type);

 private:
  void SetClanGift(bool isForClan);
  int Receivers() const;
  void Sell();

  bool isFromProfile_ = false;
  bool isClanGift_ = false;
  // The receiver for whom the form was filled; an empty id stands for anybody. Nothing when the card was bought, so
  // that the next form is empty.
  std::optional<std::string> filledFor_;
};

// Shows a gift's code, which the player can copy and send to somebody.
class GiftCodePanel : public Component, public BackListener {
 public:
  static inline Ref<GiftCodePanel> instance;

  // The last code that the player has copied, or whose panel they have closed. A code whose panel was hidden by another
  // page doesn't count.
  static inline std::string lastRead;
  Ref<Text> code;

  static bool IsOpen() { return instance && instance->IsShown(); }
  static void Open(const std::string& giftCode);
  void Awake() override { instance = this; }
  void Copy();
  void OnBack() override;
  static void Describe(Type& type);
};

}  // namespace veloria
