/*
 * Shows today's birthdays and sends other players gifts of donate tickets or paid letters. The
 * birthday button opens the list, whose rows open a window for a gift or a letter; after a
 * confirmation, the window hands a record to Trades. The handlers registered here under the
 * trade's name ask the server, take the price, and then either book the success or give the price
 * back, working from the fields of that record alone. Conclude reports the result to the player,
 * also while the trade is still undecided.
 */
#include "social/birthdays/BirthDayUIHelper.h"

#include "base/AtStart.h"
#include "base/Trim.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "player/economy/CataloguePrice.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "player/tournament/TournamentManager.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/backend/Social.h"
#include "social/souvenirs/SouvenirPanelUIHelper.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(BirthDayButton)
VELORIA_COMPONENT(BirthDayItem)
VELORIA_COMPONENT(BirthDayPlayersController)
VELORIA_COMPONENT(BirthDaysPage)
VELORIA_COMPONENT(BirthDayDonateItem)
VELORIA_COMPONENT(SendGiftPanel)
VELORIA_COMPONENT(SendMessagePanel)

namespace {

// Both the lowest balance with which a gift can be sent and the amount that is selected when the
// window opens.
constexpr int leastGift = 1000;
const Words enoughWishes{.fa = "امروز به اندازهٔ کافی به او تبریک گفته‌اید",
                         .en = "You have sent this player enough wishes today"};
const Words fewDonateTickets{.fa = "بلیت حامی کافی ندارید", .en = "Not enough donate tickets"};

// --- What is sent ---

void SendLetter(const Json& letter, const std::string& key, const Post::Callback& onDone,
                const Post::Callback& onError) {
  Social::SendBirthdayMessage(letter["to"].As<std::string>(), letter["text"].As<std::string>(), onDone, onError, key);
}

// Registered as the step for a completed trade, so a letter that the server refuses isn't reported
// as spent tickets.
void CountLetter(const Json& letter, const std::string&) {
  GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, GameAnalyticsCurrencyType::Ticket, letter["cost"].As<float>(),
                                      "Ingame", "SendBirthDayMessage");
  ProfileUpload::SaveOnline();
}

// The cost comes from the record and not from the current configuration, so ReturnLetterPrice
// gives back exactly what was taken, even if the price has changed in between. A free letter moves
// no tickets.
void PayLetter(const Json& letter) {
  if (const int cost = letter["cost"].As<int>()) Economy::DecreaseTicket(cost, "SendBirthDayMessage");
}

void ReturnLetterPrice(const Json& letter) {
  if (const int cost = letter["cost"].As<int>()) Economy::ReturnTickets(cost, "SendBirthDayMessage");
  TellOfReturn();
}

// Paying and giving back both build the price here from the record's amount, so the two can't
// differ.
CataloguePrice PriceOf(const Json& gift) { return {CataloguePrice::Type::DonateTicket, gift["amount"].As<int>()}; }

// The field names read by these handlers must match the records that SendGift and
// SendMessagePanel::Send build. Only "sink" may be missing from a gift; it then counts as an empty
// text.
VELORIA_AT_START {
  Trades::Register(
      "birthday_gift",
      {.ask =
           [](const Json& gift, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
             Social::SendDonateGift(gift["to"].As<std::string>(), gift["text"].As<std::string>(),
                                    gift["amount"].As<int>(), DonationType::Ticket,
                                    static_cast<DonateGiftCardType>(gift["card"].As<int>()), onDone, onError, key);
           },
       .pay = [](const Json& gift) { PriceOf(gift).Pay(gift.GetOr("sink", std::string())); },
       .done =
           [](const Json& gift, const std::string&) {
             // The tournament score is touched only after the server has accepted the gift, so a
             // refusal has no score to undo.
             TournamentManager::SetScoreWithPercent(gift["amount"].As<int>(), TournamentManager::inGameDonatePercent,
                                                    "Donate_DonateTicket", false);
             ProfileUpload::SaveOnline();
           },
       .refused =
           [](const Json& gift) {
             PriceOf(gift).GiveBack();
             TellOfReturn();
           }});
  Trades::Register("birthday_message",
                   {.ask = SendLetter, .pay = PayLetter, .done = CountLetter, .refused = ReturnLetterPrice});
}

// Shows for whom the birthday message is: their name and picture. Deletes the text in the field if it was written for
// somebody else.
void Address(const models::ClientExposedData& player, BasePlayer& face, InputField& text) {
  // Compares with the player whom the window showed last, so this must come before PlayerSetup.
  // Opening the window twice for one player keeps the draft.
  if (face.playerId != std::string(player.clientId)) text.SetText("");
  face.PlayerSetup(ToPlayer(player), {});
}

// Tells the player whether their gift or message was sent. If the server has refused it, their text stays in the field.
void Conclude(Trades::State state, const std::string& word, const Ref<InputField>& text, const Ref<Object>& panel) {
  UIManager& ui = *UIManager::instance;
  // Ends the waiting that Send began. It comes before the branches because every outcome needs it.
  ui.ShowLoading(false);
  if (state == Trades::State::Refused) {
    // The order matters: a word that TellIfGone has already explained must not bring up a second
    // message. A word that matches none of the cases below is reported as a broken connection.
    if (TellIfGone(word)) return;
    if (word == "is_profanity") return Tell(politeWordsOnly);
    // Compares only the beginning, so the server may add something after these words.
    if (word.starts_with("too_many_wishes")) return Tell(enoughWishes);
    return word == "chat_muted" ? Tell(closedForViolation) : TellOfBrokenLink();
  }
  // The answer can come long after the tap, so the field may be gone, and the player may have
  // closed the window themselves. From here on, the trade is either done or still open; in both
  // cases the text is used up.
  if (text) text->SetText("");
  if (panel && panel->IsActive()) ui.ClosePanel(panel);
  if (state == Trades::State::Done) return Tell({.fa = "با موفقیت ارسال شد", .en = "Sending successful"});
  Tell({.fa = "ارتباط ضعیف است. به‌زودی می‌رسد.",
        .en = "The connection is weak. It will arrive soon."});
}

}  // namespace

// Doesn't look at the balance: SendGiftPanel::Send checks it before the call, and any other caller
// has to do the same. The card is stored as a number and turned back into its type when the server
// is asked.
void SendGift(const std::string& to, const std::string& text, int amount, DonateGiftCardType card,
              const std::string& sink, Trades::Told told) {
  Trades::Make(
      "birthday_gift",
      Json::Record{{"to", to}, {"text", text}, {"amount", amount}, {"card", static_cast<int>(card)}, {"sink", sink}},
      std::move(told));
}

// --- Today's birthdays ---

void BirthDayButton::Describe(Type& type) {
  VELORIA_FIELDS(BirthDayButton, faces, shown);
  VELORIA_OPERATIONS(BirthDayButton, Open);
}

void BirthDayButton::Awake() {
  BirthDayManager::changed.Add(*this, [this] { Show(); });
  // The list may have arrived before this button woke up, and then the event won't come again for
  // it.
  Show();
}

void BirthDayButton::Show() {
  const auto& players = BirthDayManager::players;
  shown->SetActive(!players.empty());
  // With two players and three faces, the third face is hidden. Players beyond the number of faces
  // appear only in the list that Open shows.
  for (std::size_t i = 0; i < faces.size(); ++i) {
    faces[i]->GetObject().SetActive(i < players.size());
    if (i < players.size()) faces[i]->PlayerSetup(ToPlayer(players[i]), {});
  }
}

void BirthDayButton::Open() {
  BirthDaysPage& page = Panels::Page<BirthDaysPage>("main/birthdays");
  // The page is filled at each opening, so it shows the list as it is now.
  page.birthDayPlayersController->LoadData(BirthDayManager::players);
  UIManager::instance->ShowOver(page.GetObject());
}

void BirthDaysPage::Describe(Type& type) { VELORIA_FIELDS(BirthDaysPage, birthDayPlayersController); }

void BirthDayItem::Describe(Type& type) {
  VELORIA_OPERATIONS(BirthDayItem, OnClickSendBirthDayGift, OnClickSendBirthDayMessage);
}

void BirthDayItem::SetData(const models::ClientExposedData& player) {
  // Keeps a copy, because the windows for gifts and letters need the player's data when a button
  // is tapped later.
  player_ = player;
  GetObject().Get<BasePlayer>().PlayerSetup(ToPlayer(player), {});
}

void BirthDayItem::OnClickSendBirthDayGift() { SendGiftPanel::Open(player_, DonateGiftCardType::Birthday); }
void BirthDayItem::OnClickSendBirthDayMessage() { SendMessagePanel::Open(player_); }

// --- A gift ---

void BirthDayDonateItem::Describe(Type& type) {
  VELORIA_FIELDS(BirthDayDonateItem, value, valueTxt, selectedObj, disabledObject);
  VELORIA_OPERATIONS(BirthDayDonateItem, OnClickSelect);
}

// Ignores amounts that the balance doesn't cover. The choice is passed to the panel above, since
// selecting one button must unmark the others.
void BirthDayDonateItem::OnClickSelect() {
  if (!disabledObject->IsActive()) GetObject().FindAbove<SendGiftPanel>()->Select(value);
}

void SendGiftPanel::Describe(Type& type) {
  VELORIA_FIELDS(SendGiftPanel, title, info, basePlayer, donateTicketAmountTxt, sendGiftInputField,
                 birthDayDonateItems);
  VELORIA_OPERATIONS(SendGiftPanel, OnClickSendBirthDayGift, OnClickOpenSouvenirPanel);
}

void SendGiftPanel::Open(const models::ClientExposedData& player, DonateGiftCardType panelType) {
  SendGiftPanel& panel = Panels::Page<SendGiftPanel>("main/birthday-gift");
  // Must be set before Fill, which chooses the title and the text by it. The same window serves
  // all kinds of cards.
  panel.panelType_ = panelType;
  panel.Fill(player);
  PlaySound(AudioManager::instance->buttonClickDown);
  UIManager::instance->ShowOver(panel.GetObject());
}

void SendGiftPanel::Fill(const models::ClientExposedData& player) {
  Address(player, *basePlayer, *sendGiftInputField);
  donateTicketAmountTxt->text = UIManager::SetNut(Economy::TicketDonate());
  CheckDonateItems();
  if (panelType_ == DonateGiftCardType::Birthday) {
    title->Set({.fa = "هدیهٔ تولد", .en = "Birthday gift"});
    info->Set({.fa = "با بلیت حامی، تولدش را شیرین‌تر کنید.\n"
                     "هدیهٔ شما به نامه‌های او می‌رود.",
               .en = "Sweeten the day with donate tickets.\nThey will wait in the inbox."});
  } else {
    title->Set({.fa = "هدیه", .en = "Gift"});
    info->Set({.fa = "با بلیت حامی، خوشحالش کنید.\n"
                     "هدیهٔ شما به نامه‌های او می‌رود.",
               .en = "Donate tickets make friends.\nThey will wait in the inbox."});
  }
}

void SendGiftPanel::CheckDonateItems() {
  const int balance = Economy::TicketDonate();
  for (const Ref<BirthDayDonateItem>& item : birthDayDonateItems) {
    item->valueTxt->text = UIManager::SetNut(item->value);
    // An amount equal to the balance can still be chosen: with 5000 tickets, 5000 is enabled and
    // 10000 is disabled.
    item->disabledObject->SetActive(item->value > balance);
  }
  // With 1000 tickets or more, the least gift is selected in advance; with 999, the choice is
  // cleared to -1. This also removes a choice left from the last time the window was open.
  if (balance >= leastGift) return Select(leastGift);
  Select(-1);
}

void SendGiftPanel::Select(int value) {
  sendingDonateTicketValue_ = value;
  for (const Ref<BirthDayDonateItem>& item : birthDayDonateItems) item->selectedObj->SetActive(item->value == value);
}

void SendGiftPanel::OnClickSendBirthDayGift() {
  // The balance may have grown since the window was filled. If it was opened with 500 tickets and
  // there are 1500 now, this check passes, but nothing is selected yet, and the next check catches
  // that.
  if (Economy::TicketDonate() < leastGift) return Tell(fewDonateTickets);
  if (sendingDonateTicketValue_ < 0) {
    return Tell({.fa = "یکی از مقادیر بلیت را انتخاب کنید", .en = "Choose a ticket pack"});
  }
  PopupManager::Ask(areYouSure, [this] { Send(); });
  PopupManager::ShowPrice({.donateTickets = sendingDonateTicketValue_});
}

void SendGiftPanel::Send() {
  const int amount = sendingDonateTicketValue_;
  // Checked again because the balance may have fallen while the question was open.
  if (Economy::TicketDonate() < amount) return Tell(fewDonateTickets);
  UIManager::instance->ShowLoading(true);
  SendGift(basePlayer->playerId, sendGiftInputField->Text(), amount, panelType_, "playerDonate_" + basePlayer->playerId,
           [text = sendGiftInputField, panel = Ref<Object>(GetObject())](Trades::State state, const std::string& word) {
             Conclude(state, word, text, panel);
           });
}

void SendGiftPanel::OnClickOpenSouvenirPanel() {
  SouvenirPanelUIHelper::OpenSouvenirPanel(basePlayer->playerId, GetObject());
}

// --- A letter ---

void SendMessagePanel::Describe(Type& type) {
  VELORIA_FIELDS(SendMessagePanel, basePlayer, sendMessageCostTxt, sendMessageInputField);
  VELORIA_OPERATIONS(SendMessagePanel, OnClickSendBirthDayMessage);
}

void SendMessagePanel::Open(const models::ClientExposedData& player) {
  SendMessagePanel& panel = Panels::Page<SendMessagePanel>("main/birthday-message");
  Address(player, *panel.basePlayer, *panel.sendMessageInputField);
  panel.sendMessageCostTxt->text = std::to_string(BirthDayManager::birthDayMessageCost);
  PlaySound(AudioManager::instance->buttonClickDown);
  UIManager::instance->ShowOver(panel.GetObject());
}

void SendMessagePanel::OnClickSendBirthDayMessage() {
  // Trimming serves only this check, so that spaces alone don't count as a message. The text is
  // sent as it was typed.
  if (Trim(sendMessageInputField->Text()).empty()) {
    return Tell({.fa = "پیام نمی‌تواند خالی باشد", .en = "Message can't be empty"});
  }
  const int cost = BirthDayManager::birthDayMessageCost;
  // A price of 0 skips the comparison with the balance.
  if (cost > 0 && Economy::FreeTickets() < cost) {
    PlaySound(AudioManager::instance->dontPlay);
    return TellOfFewTickets();
  }
  PopupManager::Ask(areYouSure, [this] { Send(); });
  PopupManager::ShowPrice({.tickets = cost});
}

// Runs after the player has confirmed. The price goes into the record, from which PayLetter and
// ReturnLetterPrice take it later.
void SendMessagePanel::Send() {
  const int cost = BirthDayManager::birthDayMessageCost;
  UIManager::instance->ShowLoading(true);
  Trades::Make("birthday_message",
               Json::Record{{"to", basePlayer->playerId}, {"text", sendMessageInputField->Text()}, {"cost", cost}},
               [text = sendMessageInputField, panel = Ref<Object>(GetObject())](
                   Trades::State state, const std::string& word) { Conclude(state, word, text, panel); });
}

}  // namespace veloria
