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
  int increaseCount = 1;  // the step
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

// Puts a gift card together: coins, tickets and days of VIP+ for whoever gets its code, for all of the player's clan,
// or for the player whose profile is open.
class GiftCard : public Component {
 public:
  static inline Ref<GiftCard> Instance;

  std::vector<Ref<GiftCardRow>> currencies;  // coins, tickets, VIP
  Ref<Translation> title;                    // who gives it
  Ref<Object> getLastCardButtonObj;
  Ref<Object> whose;  // the choice between a friend and the clan
  Ref<Object> clanGiftImage;
  Ref<Object> friendGiftImage;
  Ref<Translation> way;  // how it comes there
  Ref<Object> souvenirButton;
  Ref<Text> coinSum;
  Ref<Text> ticketSum;
  std::vector<Ref<Text>> shownCounts;  // on the card

  enum Origin { Menu = 1, Profile = 2 };
  static void OpenGiftCardPanel(int openFrom);
  // To whom a card from a profile goes.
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
  // Has the card made that was put together.
  void GiveGiftCardFromShop();

  static void Describe(Type& type);

 private:
  void SetClanGift(bool isForClan);
  int Receivers() const;
  void Sell();

  bool isFromProfile_ = false;
  bool isClanGift_ = false;
  std::optional<std::string> filledFor_;  // for whom, empty for anybody; none once it is bought
};

// Shows a gift's code, to be copied and sent to somebody.
class GiftCodePanel : public Component, public BackListener {
 public:
  static inline Ref<GiftCodePanel> instance;

  // The code that the player has copied, or whose panel he has closed; not one that another page has hidden.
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
