/*
 * Runs the clock of the talk and sells more time for it. Begin resets both for a new room, Follow
 * turns the server's remaining seconds into a local end time, and Update counts down to it.
 * hasOffer_ decides whether time can be bought: ShowTimeRemain sets it, and a moved end of the
 * talk or leaving the room clears it. A purchase goes from BuyExtraTime over a question to Pay.
 */
#include "rooms/zoruzada/ZoruZadaTime.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/text/RemainingTime.h"
#include "engine/ui/Translation.h"
#include "games/online/entry/PaidRequest.h"
#include "player/economy/Economy.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/zoruzada/ZoruZadaUI.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ZoruZadaTime)

namespace {

constexpr int extraMinutes[] = {15, 30, 60};
constexpr int usualPrices[] = {200, 350, 650};

}  // namespace

void ZoruZadaTime::Describe(Type& type) {
  VELORIA_FIELDS(ZoruZadaTime, countDownTimerText, extraTimeButton, extraTimePanel, timeRemainTitle, extraTimePrices);
  VELORIA_OPERATIONS(ZoruZadaTime, OpenExtraTime, BuyExtraTime);
}

// --- The clock ---

void ZoruZadaTime::Begin(const ZoruZadaView& room) {
  // No real remainder is -1, so the clock stands still until Follow brings the first one.
  remaining_ = -1;
  // Takes over the present end, so that the first Follow doesn't see it as moved and drop an offer
  // that came before the room was shown.
  roomEnd_ = room.state.endAtInUnix;
  extraTimePanel->SetActive(false);
  extraTimeButton->SetActive(false);
  if (hasOffer_) ShowOffer();
  for (std::size_t i = 0; i < extraTimePrices.size(); ++i) {
    // The room's own prices count only if there is one for every label. With two prices for three
    // labels, the usual 200, 350 and 650 are used instead.
    const bool areGiven = room.setup.extraTimeSteps.size() >= extraTimePrices.size();
    prices_.at(i) = areGiven ? room.setup.extraTimeSteps.at(i) : usualPrices[i];
    extraTimePrices[i]->text = std::to_string(prices_.at(i));
  }
}

void ZoruZadaTime::Follow(const ZoruZadaView& room) {
  if (std::exchange(roomEnd_, room.state.endAtInUnix) != room.state.endAtInUnix) {
    // If the end of the talk has moved, the player is no longer offered to buy more time.
    hasOffer_ = false;
  }
  // Shows the button that buys more time for the talk, unless the player has just paid for it. If that payment is lost,
  // they get their tickets back and see the button again.
  extraTimeButton->SetActive(hasOffer_ && !PaidRequest::extraTime.IsOpen());
  // The same number may come again with an unrelated change of the room. Starting from it anew
  // would put the clock back: 90 seconds repeated after 5 seconds would add those 5.
  if (std::exchange(remaining_, room.remaining) == room.remaining) return;
  endsAt_ = Time::SinceStart() + room.remaining;
  shown_ = -1;
}

void ZoruZadaTime::Update() {
  if (remaining_ < 0) return;
  // Rounds up, so that 0.4 seconds still show as 1 and the clock reaches 0 only at the end.
  const int left = std::max(0, static_cast<int>(std::ceil(endsAt_ - Time::SinceStart())));
  if (std::exchange(shown_, left) == left) return;
  constexpr Color white{1, 1, 1}, yellow{1, 235 / 255.0f, 4 / 255.0f}, red{1, 0, 0};
  // 180 seconds are still white, 179 to 60 yellow, and 59 or fewer red.
  countDownTimerText->color = left >= 180 ? white : left >= 60 ? yellow : red;
  countDownTimerText->text = GetTimeInString(left);
}

// --- More time ---

void ZoruZadaTime::ShowTimeRemain(const Words& words) {
  timeRemainTitle->Set(words);
  // A repeated offer changes the title, but doesn't open the window again after the player has
  // closed it.
  const bool isNew = !std::exchange(hasOffer_, true);
  if (isNew && GetObject().Get<ZoruZadaUI>().IsOpen()) ShowOffer();
}

void ZoruZadaTime::ShowOffer() {
  extraTimeButton->SetActive(true);
  OpenExtraTime();
}

void ZoruZadaTime::OpenExtraTime() {
  if (!extraTimePanel->IsActive()) UIManager::instance->OpenPopup(extraTimePanel);
}

void ZoruZadaTime::BuyExtraTime(int offer) {
  // The same place picks the price and the minutes: with the usual prices, 0 stands for 15 minutes
  // at 200 tickets.
  const auto place = static_cast<std::size_t>(offer);
  const int price = prices_.at(place);
  if (Economy::FreeTickets() < price) {
    PlaySound(AudioManager::instance->dontPlay);
    return TellOfFewTickets();
  }
  PopupManager::Ask({.fa = "آیا از خرید زمان اضافه مطمئن هستید؟", .en = "Are you sure you want to buy extra time?"},
                    [this, place, price] { Pay(place, price); });
  PopupManager::ShowPrice({.tickets = price});
}

void ZoruZadaTime::Pay(std::size_t offer, int price) {
  UIManager::instance->ClosePopup(extraTimePanel);
  // Checks the room and the connection again, because either may have gone while the question was
  // open. Until here nothing has been paid.
  const ZoruZadaUI& ui = GetObject().Get<ZoruZadaUI>();
  if (!ui.IsOpen() || !OnlineUIHelper::instance->GetOnline().core.service.IsConnected()) {
    return OnlineUIHelper::instance->ShowPopup(unreachable);
  }
  extraTimeButton->SetActive(false);
  PaidRequest::extraTime.Pay(price, ui.Now().roomId, ZoruZadaView(ui.Now()).state.endAtInUnix);
  ZoruZadaUI::Room().OnBuyExtraTime(extraMinutes[offer]);
  PlaySound(AudioManager::instance->buyItem);
}

}  // namespace veloria
