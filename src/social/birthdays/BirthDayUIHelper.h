#pragma once

#include "player/economy/Trades.h"
#include "services/backend/SocialTypes.h"
#include "social/birthdays/BirthDayManager.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class BasePlayer;
class InputField;
class Text;
class Translation;

// Sends tickets to another player, with a greeting card. The sender pays at once, and gets the tickets back if the
// server refuses the gift. `sink` is the name under which the payment is noted.
void SendGift(const std::string& to, const std::string& text, int amount, DonateGiftCardType card,
              const std::string& sink, Trades::Told told);

// A button in the online lobby with the pictures of up to three players who have their birthday today. It is hidden if
// there are none.
class BirthDayButton : public Component {
 public:
  std::vector<Ref<BasePlayer>> faces;
  Ref<Object> shown;

  void Open();
  void Awake() override;
  static void Describe(Type& type);

 private:
  void Show();
};

// A row in the list of players who have their birthday today.
class BirthDayItem : public Component {
 public:
  void SetData(const models::ClientExposedData& player);
  void OnClickSendBirthDayGift();
  void OnClickSendBirthDayMessage();
  static void Describe(Type& type);

 private:
  models::ClientExposedData player_;
};
class BirthDayPlayersController : public PooledList<models::ClientExposedData, BirthDayItem> {};

class BirthDaysPage : public Component {
 public:
  Ref<BirthDayPlayersController> birthDayPlayersController;
  static void Describe(Type& type);
};

// A button with one of the numbers of tickets that the player can give to somebody.
class BirthDayDonateItem : public Component {
 public:
  int value = 0;
  Ref<Text> valueTxt;
  Ref<Object> selectedObj;
  Ref<Object> disabledObject;

  void OnClickSelect();
  static void Describe(Type& type);
};

// The window for sending another player tickets with a short message: on their birthday, or from their profile.
class SendGiftPanel : public Component {
 public:
  Ref<Translation> title;
  Ref<Translation> info;
  Ref<BasePlayer> basePlayer;
  Ref<Text> donateTicketAmountTxt;
  Ref<InputField> sendGiftInputField;
  std::vector<Ref<BirthDayDonateItem>> birthDayDonateItems;

  static void Open(const models::ClientExposedData& player, DonateGiftCardType panelType);
  void Select(int value);
  void OnClickSendBirthDayGift();
  void OnClickOpenSouvenirPanel();
  static void Describe(Type& type);

 private:
  void Fill(const models::ClientExposedData& player);
  void CheckDonateItems();
  void Send();

  DonateGiftCardType panelType_ = DonateGiftCardType::Birthday;
  int sendingDonateTicketValue_ = -1;
};

// The window for sending another player a letter on their birthday.
class SendMessagePanel : public Component {
 public:
  Ref<BasePlayer> basePlayer;
  Ref<Text> sendMessageCostTxt;
  Ref<InputField> sendMessageInputField;

  static void Open(const models::ClientExposedData& player);
  void OnClickSendBirthDayMessage();
  static void Describe(Type& type);

 private:
  void Send();
};

}  // namespace veloria
