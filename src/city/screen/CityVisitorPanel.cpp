/*
 * Fills the panel from the data of a city, then handles likes and gifts of tickets. The mark that
 * `Show` sets for a like is also the state that a later tap reads. A gift goes from the tap
 * through a question to `Donate` and on to `OnAnswer`, and the loading display stays on between
 * the last two.
 */
#include "city/screen/CityVisitorPanel.h"

#include "city/CityManager.h"
#include "city/screen/CityLists.h"
#include "city/screen/CitySheet.h"
#include "city/screen/CityUIManager.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/text/TimeUtil.h"
#include "player/economy/Economy.h"
#include "social/birthdays/BirthDayUIHelper.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(CityVisitorPanel)

void CityVisitorPanel::Describe(Type& type) {
  VELORIA_FIELDS(CityVisitorPanel, basePlayer, cityInfoCreateDateText, cityInfoUpdateDateText, likedObj, donateTickets,
                 donateAmounts);
  VELORIA_OPERATIONS(CityVisitorPanel, OnClickLikeButton, OnClickDonateItem);
}

void CityVisitorPanel::Awake() {
  Economy::changed.Add(*this, [this](Economy::Currency) { ShowTickets(); });
  ShowTickets();
}

void CityVisitorPanel::ShowTickets() { donateTickets->text = UIManager::SetNut(Economy::TicketDonate()); }

void CityVisitorPanel::Show(const CityMapResponse& response) {
  // `value()` throws if the optional is empty, so `Show` needs a response that contains a city.
  const CityData& city = response.city.value();
  const auto read = [](const std::string& time) {
    const std::optional<DateTime> moment = DateTime::ParseUtc(time, storedDatePattern);
    return moment ? TimeUtil::GetRelativeTimeText(*moment) : "";
  };
  basePlayer->PlayerSetup(ToPlayer(response.clientData), {});
  cityInfoCreateDateText->text = read(city.createdAt);
  // A city without a time of editing shows its time of creation in both labels. A time that can't
  // be parsed leaves its label empty.
  cityInfoUpdateDateText->text = read(city.editedAt.empty() ? city.createdAt : city.editedAt);
  likedObj->SetActive(response.clientLike.has_value());
}

void CityVisitorPanel::OnClickLikeButton() {
  const auto show = [this](CityReactionType reaction) {
    // `None` leaves the mark and the counter as they are. Otherwise both change together: one up
    // for a like, one down for another reaction.
    if (reaction == CityReactionType::None) return;
    likedObj->SetActive(reaction == CityReactionType::Like);
    CityUIManager::instance->CountLike(reaction == CityReactionType::Like ? 1 : -1);
  };
  CityManager::instance->LikeCity(likedObj->IsActive(), WhileLoading(show), &UIManager::HideLoading);
}

void CityVisitorPanel::OnClickDonateItem(int index) {
  PlaySound(AudioManager::instance->buttonClickDown);
  // `at` throws for an index outside the list, so a button with index 2 needs at least three
  // amounts.
  const int amount = donateAmounts.at(static_cast<std::size_t>(index));
  PopupManager::Ask(areYouSure, [=, this] { Donate(amount); });
  PopupManager::ShowPrice({.donateTickets = amount});
}

void CityVisitorPanel::Donate(int amount) {
  CityUIManager::instance->sheet->Close();
  // A balance equal to the amount is enough: with 50 tickets a gift of 50 goes out, and one of 51
  // ends here, before the loading display appears.
  if (Economy::TicketDonate() < amount) {
    return Tell({.fa = "اعتبار کافی برای حمایت ندارید", .en = "Not enough credit to donate"});
  }
  UIManager::instance->ShowLoading(true);
  const CityManager& manager = *CityManager::instance;
  const std::string owner = manager.Response().clientData.id;
  SendGift(owner, "", amount, DonateGiftCardType::SouvenirCity,
           "CityDonate_" + owner + "_" + std::to_string(manager.City().id), &CityVisitorPanel::OnAnswer);
}

void CityVisitorPanel::OnAnswer(Trades::State state, const std::string& word) {
  // Hidden before the outcomes are told apart, so that none of them leaves the display on.
  UIManager::HideLoading();
  if (state == Trades::State::Done) return Tell({.fa = "حمایت با موفقیت انجام شد", .en = "Donation successful"});
  if (state == Trades::State::Open) {
    return Tell({.fa = "ارتباط ضعیف است. حمایت شما به‌زودی می‌رسد.",
                 .en = "The connection is weak. Your tickets will arrive soon."});
  }
  if (!TellIfGone(word)) Tell(noServer);
}

}  // namespace veloria
