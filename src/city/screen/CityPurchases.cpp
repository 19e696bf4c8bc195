/*
 * Sells the player another city or a new name for the open one, both priced in tickets. A panel
 * checks the tap, asks for confirmation and passes a JSON record to Trades::Make. The handlers
 * registered at start under "city" and "city_name" then send the request, take the price, give it
 * back after a refusal and apply the result. They work from that record and the services' answer,
 * not from a panel, so the record must hold each field they read. The panels' own OnAnswer methods
 * handle what the player sees next.
 */
#include "city/screen/CityPurchases.h"

#include "base/AtStart.h"
#include "base/Log.h"
#include "base/Trim.h"
#include "base/Words.h"
#include "city/CityConfig.h"
#include "city/CityManager.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/backend/Social.h"
#include "social/profile/ProfileEditing.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"
#include "ui/widgets/KeyPrice.h"

namespace veloria {

VELORIA_COMPONENT(CityLockPanel)
VELORIA_COMPONENT(CityNamePanel)

namespace {

// Takes the price of a new city from a player who has agreed to pay. They get the price back if the services refuse the
// purchase.
void PayForCity(const Json& what) {
  // A cost of 0 skips the payment. GiveBackForCity reads the same two fields, so a refund equals
  // the amount that was taken, whatever the configured price is by then.
  if (const int cost = what["cost"].As<int>()) Economy::DecreaseTicket(cost, what["sink"].As<std::string>());
}

void GiveBackForCity(const Json& what) {
  if (const int cost = what["cost"].As<int>()) Economy::ReturnTickets(cost, what["sink"].As<std::string>());
  TellOfReturn();
}

// Records the spent tickets under the name of the item, but only if the purchase cost something.
// The profile is saved online in both cases.
void TellOfPayment(const Json& what, const std::string& item) {
  if (const int cost = what["cost"].As<int>()) {
    GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, GameAnalyticsCurrencyType::Ticket, static_cast<float>(cost),
                                        "Souvenir", item);
  }
  ProfileUpload::SaveOnline();
}

// The handlers capture nothing. The names "city" and "city_name" must match those that the panels
// pass to Trades::Make and Trades::CountOpen.
VELORIA_AT_START {
  Trades::Register("city", {.ask =
                                [](const Json& city, const std::string& key, const Post::Callback& onDone,
                                   const Post::Callback& onError) {
                                  Social::CreateSouvenirCity(city["name"].As<std::string>(), 0, onDone, onError, key);
                                },
                            .pay = PayForCity,
                            .done =
                                [](const Json& city, const std::string& answer) {
                                  // The new city's id is known only from the answer, since the
                                  // request carries just a name. The item recorded here therefore
                                  // ends in the id, while the record's `sink` ends in the city's
                                  // position: a player's third city with id 57 gives
                                  // "UnlockNewCity_57" here and "UnlockNewCity_3" there.
                                  const int id = models::FromJson<CityCreateResponse>(answer).value().cityId;
                                  TellOfPayment(city, "UnlockNewCity_" + std::to_string(id));
                                  CityManager::instance->AddCity(id);
                                },
                            .refused = GiveBackForCity,
                            .isSingle = true});
  Trades::Register(
      "city_name",
      {.ask =
           [](const Json& city, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
             Social::UpdateSouvenirCity(city["id"].As<int>(), city["name"].As<std::string>(), "", "", onDone, onError,
                                        key);
           },
       .pay = PayForCity,
       .done =
           [](const Json& city, const std::string&) {
             // The id comes from the record, so the name goes to the city it was bought for, even
             // if another city is open when the answer arrives.
             CityConfig::ChangeCityName(city["id"].As<int>());
             CityManager::instance->Rename(city["id"].As<int>(), city["name"].As<std::string>());
             TellOfPayment(city, "ChangeName");
           },
       .refused = GiveBackForCity,
       .isSingle = true});
}

}  // namespace

// --- Another city ---

void CityLockPanel::Describe(Type& type) {
  VELORIA_FIELDS(CityLockPanel, unlock, newCityPriceText, unlockingNewCityText, unlockingNewCityWarningTextParentObj,
                 unlockingNewCityWarningText);
  VELORIA_OPERATIONS(CityLockPanel, OnClickUnlockCity);
}

// Positions start at 0, and the owned cities take 0 to owned - 1. So the position equal to `owned`
// is the next one for sale, and a higher one has an unbought city before it. With 2 cities, index
// 2 is offered as city 3, while index 3 is offered as city 4 with the warning that city 3 isn't
// unlocked yet.
void CityLockPanel::Show(int index, int owned) {
  index_ = index;
  isPreviousLocked_ = index > owned;
  const std::string number = std::to_string(index + 1);
  const std::string previous = std::to_string(index);
  // `at` throws if there is no price for this position. CityUIManager::Step keeps to the range: it
  // shows this panel only for positions from `owned` up to, but not including, the number of
  // prices.
  newCityPriceText->text = UIManager::SetNut(CityConfig::cityUnlockCosts.at(static_cast<std::size_t>(index)));
  unlockingNewCityText->Set({.fa = "آیا می‌خواهید شهر " + number + " باز شود؟",
                             .en = "Do you want to unlock city " + number + "?"});
  unlockingNewCityWarningText->Set({.fa = "هنوز شهر " + previous + " را باز نکرده‌اید!",
                                    .en = "City " + previous + " isn't unlocked yet!"});
  unlockingNewCityWarningTextParentObj->SetActive(isPreviousLocked_);
  // Also hides the button when the open purchase was started earlier, so that returning to this
  // panel doesn't offer a second one.
  unlock->SetActive(Trades::CountOpen("city") == 0);
  GetObject().SetActive(true);
}

void CityLockPanel::OnClickUnlockCity() {
  if (isPreviousLocked_) return Tell({.fa = "شهر قبلی هنوز باز نشده", .en = "Previous city isn't unlocked yet"});
  const int cost = CityConfig::cityUnlockCosts.at(static_cast<std::size_t>(index_));
  if (!Economy::CheckCanPayTicketPrice(cost, false)) return;
  PopupManager::Ask(areYouSure, [this] { Unlock(); });
  PopupManager::ShowPrice({.tickets = cost});
}

// Saves the open city's map first, because a successful purchase replaces that city on the screen.
// If the saving fails, no trade is made and nothing is paid; the player gets the same message as
// after a refusal.
void CityLockPanel::Unlock() {
  UIManager::instance->ShowLoading(true);
  CityManager::instance->SaveCurrentMap(
      [this] {
        // The name follows the pattern that CityUIManager::ShowName recognizes as given by the
        // game: "Sara_City" is shown as "Sara's city" until the owner chooses another name.
        const Json city = Json::Record{{"name", CityManager::instance->Response().clientData.name + "_City"},
                                       {"cost", CityConfig::cityUnlockCosts.at(static_cast<std::size_t>(index_))},
                                       {"sink", "UnlockNewCity_" + std::to_string(index_ + 1)}};
        Trades::Make("city", city, [this](Trades::State state, const std::string& word) { OnAnswer(state, word); });
      },
      [this] { OnAnswer(Trades::State::Refused, ""); });
}

// While the trade is open, its result is unknown: the panel hides the button and the player may go
// on. After a refusal `word` isn't read; otherwise it must be the JSON answer with the new city's
// id.
void CityLockPanel::OnAnswer(Trades::State state, const std::string& word) {
  if (state == Trades::State::Open) {
    UIManager::HideLoading();
    unlock->SetActive(false);
    return Tell({.fa = "ارتباط ضعیف است. شهر شما به‌زودی آماده می‌شود.",
                 .en = "The connection is weak. Your city will be there soon."});
  }
  const auto fail = [=] {
    UIManager::HideLoading();
    TellOfFailure();
  };
  CityCreateResponse founded;
  const auto read = [&] { founded = models::FromJson<CityCreateResponse>(word).value(); };
  if (state == Trades::State::Refused || !log::Guard("Another city", read)) return fail();
  // The loading sign stays until the new city is open, since hiding it is passed on as OpenCity's
  // last step. The failure path hides it itself.
  CityManager::GetCityByID(
      CityManager::instance->Response().clientData.id, founded.cityId,
      [=](const CityMapResponse& city) { CityManager::instance->OpenCity(city, false, &UIManager::HideLoading); },
      fail);
}

// --- Another name ---

void CityNamePanel::Describe(Type& type) {
  VELORIA_FIELDS(CityNamePanel, editNameInputField, price);
  VELORIA_OPERATIONS(CityNamePanel, Open, OnClickSetName);
}

void CityNamePanel::Open() {
  // Refuses to rename the city again while the last new name is being sent: over a bad connection the older name could
  // arrive last.
  if (Trades::CountOpen("city_name") > 0) {
    return Tell({.fa = "تغییر قبلی نام هنوز انجام نشده است. کمی بعد دوباره امتحان کنید.",
                 .en = "Your last change of the name is still on its way. Try again in a moment."});
  }
  const CityData& city = CityManager::instance->City();
  editNameInputField->SetSilently("");
  price->Show(CityConfig::GetCurrentCityChangeNameCost(city.id), false);
  UIManager::instance->OpenPopup(GetObject());
}

// The order of the checks matters: the name is trimmed before it is checked and compared, and the
// price comes last. Typing "Harbor " for a city called "Harbor" thus counts as no change and
// closes the panel without a payment.
void CityNamePanel::OnClickSetName() {
  // Removes the spaces around the city's new name, since the keyboards of phones add one after a word.
  editNameInputField->SetText(std::string(Trim(editNameInputField->Text())));
  if (const std::optional<Words> refusal = ProfileEditing::CheckName(editNameInputField->Text())) {
    editNameInputField->ShowError();
    return Tell(*refusal);
  }
  const CityData& city = CityManager::instance->City();
  if (editNameInputField->Text() == std::string_view(city.name)) return UIManager::instance->ClosePanel(GetObject());
  const int cost = CityConfig::GetCurrentCityChangeNameCost(city.id);
  if (!Economy::CheckCanPayTicketPrice(cost, false)) return PlaySound(AudioManager::instance->dontPlay);
  PopupManager::Ask(areYouSure, [this] { SetName(); });
  PopupManager::ShowPrice({.tickets = cost});
}

void CityNamePanel::SetName() {
  UIManager::instance->ShowLoading(true);
  const int id = CityManager::instance->City().id;
  // OnClickSetName has written the trimmed text back into the field, so this reads the name
  // without outer spaces. The record keeps its own copy, which later typing doesn't change.
  const std::string name = editNameInputField->Text();
  Trades::Make("city_name",
               Json::Record{{"id", id},
                            {"name", name},
                            {"cost", CityConfig::GetCurrentCityChangeNameCost(id)},
                            {"sink", "SetCityName_" + name}},
               [this](Trades::State state, const std::string& word) { OnAnswer(state, word); });
}

// After a refusal the panel stays open with the typed name, so that the player can correct it. In
// the other cases it closes before the message appears. The city itself is renamed by the handler
// registered for "city_name", not here.
void CityNamePanel::OnAnswer(Trades::State state, const std::string& word) {
  UIManager::HideLoading();
  if (state == Trades::State::Refused) {
    return word == "is_profanity" ? Tell(politeWordsOnly) : TellOfBadLink();
  }
  UIManager::instance->ClosePanel(GetObject());
  if (state == Trades::State::Open) {
    return Tell({.fa = "ارتباط ضعیف است. نام به‌زودی تغییر می‌کند.",
                 .en = "The connection is weak. The name will change soon."});
  }
  Tell({.fa = "نام شما با موفقیت تغییر یافت!", .en = "Name changed successfully!"});
}

}  // namespace veloria
