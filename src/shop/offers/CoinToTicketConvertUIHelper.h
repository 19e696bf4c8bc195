#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;
class Translation;

// The row in the shop where coins are exchanged for tickets. It is visible only while the exchange is offered.
class ExchangeRow : public Component {
 public:
  void OnEnable() override;
};

// The window in which the player exchanges coins for tickets, and tickets for experience.
class CoinToTicketConvertUIHelper : public Component {
 public:
  static inline Ref<CoinToTicketConvertUIHelper> instance;

  // The fields below belong to the part of the window where coins are exchanged for tickets.
  Ref<Object> coinToTicketConvertObj;
  Ref<Text> coins;
  Ref<Text> tickets;
  Ref<Translation> coinToTicketConvertInfoText;
  Ref<Object> films;
  Ref<Text> adCountTxt;
  Ref<Object> watchAdsBtn;
  Ref<Object> notEnoughCoinObj;
  Ref<Object> coinToTicketConvertDisableObj;
  // The fields below belong to the part of the window where tickets are exchanged for experience points.
  Ref<Object> ticketToExpConvertObj;
  Ref<Text> paidTickets;
  Ref<Text> experience;
  Ref<Translation> ticketToExpConvertInfoText;
  Ref<Text> ticketToExpConvertPriceTxt;
  Ref<Object> buyExpBtn;
  Ref<Object> notEnoughTicketObj;

  static void Open();
  // Updates the exchange window, if it is open.
  static void Refresh();
  void OnClickWatchAds();
  void OnClickBuyExp();

  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
