/*
 * Lets a spectator give tickets to the people in a room, and shows the news of gifts. Giving goes
 * from Open through OnClickDonateItem to OnAcceptDonateBtn, which makes a trade of the kind
 * "donation". The functions registered for that kind pay, send the request, and then count the
 * gift or give the tickets back; they work from the trade's JSON record alone and need no panel.
 * After counting, Announce tells the room's server, and ReceiveDonate shows gifts from the room's
 * records.
 */
#include "rooms/visitors/VisitorDonations.h"

#include "base/AtStart.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Translation.h"
#include "games/online/core/AnswerTimer.h"
#include "games/online/core/DebugUtil.h"
#include "games/online/core/PresentRoom.h"
#include "games/progression/AchievementManager.h"
#include "games/progression/Deeds.h"
#include "models/room/RecordPlaces.h"
#include "player/OwnId.h"
#include "player/economy/CataloguePrice.h"
#include "player/economy/Economy.h"
#include "player/economy/PiggyBankManager.h"
#include "player/economy/ProfileUpload.h"
#include "player/tournament/TournamentManager.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/visitors/OnlineVisitorUIHelper.h"
#include "services/backend/Social.h"
#include "social/inbox/MessageManager.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(VisitorDonations)

namespace {

const Words noDonationNow{.fa = "در حال حاضر امکان حمایت برای شما وجود ندارد", .en = "You can't donate right now"};
const Words tooPoorToDonate{.fa = "اعتبار کافی برای حمایت ندارید", .en = "Not enough credit to donate"};
const Words later{.fa = "ارتباط ضعیف است. حمایت شما به‌زودی می‌رسد.",
                  .en = "The connection is weak. Your tickets will arrive soon."};

Online& TheOnline() { return OnlineUIHelper::instance->GetOnline(); }

// The players who get a part of each gift: all who play at the table; in a talk room only its creator.
std::vector<std::string> Receivers(const RoomMoment& now) {
  // A record with the static data of a talk room is what tells such a room from a table.
  if (now.records.TextOf(models::propertyOf<models::zoruzada::RoomStaticData>)) {
    return {now.records.Get<models::zoruzada::RoomDynamicData>().creatorId};
  }
  std::vector<std::string> players;
  for (const auto& player : now.records.Get<models::RoomMetaData>().orderedRoomOnlinePlayers) {
    players.push_back(player.playerId);
  }
  return players;
}

void Send(const Json& gift, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
  std::vector<std::string> players;
  // The receivers come from the record and not from the present room, so they stay those of the
  // moment when the spectator accepted. The request carries the index of the offer, while paying,
  // counting and giving back use the amount.
  for (const Json& player : gift["players"].Entries()) players.push_back(player.As<std::string>());
  Social::DoDonateAction(gift["index"].As<int>(), 0, Preferences::GetString("name", "Guest"), players, onDone, onError,
                         key);
}

int PiggyShare(int amount) {
  return PiggyBankManager::CalculatePiggyTicket(amount, PiggyBankManager::DonateTicketPercent());
}

// Tells the room's server that this spectator has given tickets to the players, as soon as the spectator is at that
// table. Tries up to three times, until the room's records contain the gift.
Routine Announce(int amount, std::string roomId) {
  // The player may be elsewhere when the trade is done, and the records would then belong to
  // another room. `roomId` is passed by value because this routine goes on after its caller has
  // returned.
  co_await Until([&] { return PresentRoom::IsIn() && PresentRoom::id == roomId; });
  constexpr int mostTries = 3;
  // Seconds to wait until a spectator's gift appears in the room's records, before it is announced again.
  constexpr float answerTakes = 5;
  Online& online = TheOnline();
  const auto count = [amount](const RoomMoment& now) {
    const auto& gifts = now.records.Get<models::RoomPlayerDonationData>().roomPlayerDonations;
    return std::ranges::count_if(gifts, [&](const models::RoomPlayerDonation& gift) {
      return gift.playerId == now.localPlayerId && gift.amount == amount;
    });
  };
  // Must be taken before the first DoDonation. Gifts are matched only by giver and amount, so an
  // earlier gift of the same size would look like the answer: if one gift of 50 is there already,
  // only a second one proves success.
  const auto before = count(RoomMoment(online.core.service));
  for (int tries = 0; tries < mostTries; ++tries) {
    online.calls.DoDonation(amount);
    for (AnswerTimer waited(online.core.service); waited.Step() < answerTakes; co_await NextFrame()) {
      const RoomMoment now(online.core.service);
      // Ends the whole routine, not just this wait. If the player has changed rooms, another try
      // would announce the gift at the wrong table.
      if (now.roomId != roomId || count(now) > before) co_return;
    }
  }
}

void Count(const Json& gift, const std::string&) {
  PiggyBankManager::AddTicketToBank(gift["amount"].As<int>(), PiggyBankManager::DonateTicketPercent());
  TournamentManager::SetScoreWithPercent(gift["amount"].As<int>(), TournamentManager::inGameDonatePercent,
                                         "TableDonate_DonateTicket", false);
  Deeds::Count("donation");
  AchievementManager::CheckAchievement("Donation");
  ProfileUpload::SaveOnline();
  // The routine runs on OnlineUIHelper because this function belongs to no component and has no
  // VisitorDonations at hand.
  OnlineUIHelper::instance->StartRoutine(Announce(gift["amount"].As<int>(), gift.GetChecked("room", "")));
}

// Paying and giving back both use this price, so a refused gift returns exactly what was taken.
CataloguePrice PriceOf(const Json& gift) { return {CataloguePrice::Type::DonateTicket, gift["amount"].As<int>()}; }

void GiveBack(const Json& gift) {
  PriceOf(gift).GiveBack();
  TellOfReturn();
}

// Registers the kind of trade when the program starts, so its steps are known before any
// VisitorDonations exists.
VELORIA_AT_START {
  Trades::Register("donation",
                   {.ask = Send,
                    .pay = [](const Json& gift) { PriceOf(gift).Pay("gameDonate_" + gift["room"].As<std::string>()); },
                    .done = Count,
                    .refused = GiveBack});
}

}  // namespace

void VisitorDonations::Describe(Type& type) {
  VELORIA_FIELDS(VisitorDonations, donateItems, donatePanel, donateTicketFeeText, donateTicketPerPlayerText,
                 donateTicketPiggyBankText, donateDonePopup, donateReceiveText);
  VELORIA_OPTIONAL_FIELDS(VisitorDonations, tray);
  VELORIA_OPERATIONS(VisitorDonations, OnClickDonateItem, OnAcceptDonateBtn, ResetDonatePanel);
}

// --- Giving ---

bool VisitorDonations::Open() {
  const OnlineSettings& settings = TheOnline().core.settings;
  const std::string own = OwnId();
  const bool isChosen = !own.empty() && std::ranges::find(settings.donateClients, own) != settings.donateClients.end();
  if (!settings.canAllPlayerDonate && !isChosen) {
    OnlineUIHelper::instance->ShowPopup(noDonationNow);
    return false;
  }
  // Offers follow the settings: with three amounts and five items, items 0 to 2 get their numbers,
  // and the parents of items 3 and 4 are hidden.
  for (std::size_t i = 0; i < donateItems.size(); ++i) {
    const bool isOffered = i < settings.donateAmounts.size();
    donateItems[i]->GetObject().Parent()->SetActive(isOffered);
    if (isOffered) donateItems[i]->text = std::to_string(settings.donateAmounts[i]);
  }
  return true;
}

void VisitorDonations::OnClickDonateItem(int index) {
  const int players = static_cast<int>(Receivers(RoomMoment(TheOnline().core.service)).size());
  // Remembered for OnAcceptDonateBtn, which looks up the amount again by this index.
  currentDonateItemIndex_ = index;
  const int amount = TheOnline().core.settings.donateAmounts.at(static_cast<std::size_t>(index));
  donateTicketFeeText->text = std::to_string(amount);
  // Rounds up in whole numbers: 50 tickets for 4 players give (50 + 3) / 4 = 13, while 100 give
  // 103 / 4 = 25.
  donateTicketPerPlayerText->text = std::to_string((amount + players - 1) / players);
  donateTicketPiggyBankText->text = std::to_string(PiggyShare(amount));
  if (!donatePanel->IsActive()) UIManager::instance->OpenPopup(donatePanel);
}

void VisitorDonations::ResetDonatePanel() { UIManager::instance->ClosePopup(donatePanel); }

void VisitorDonations::OnAcceptDonateBtn() {
  ResetDonatePanel();
  const int amount = TheOnline().core.settings.donateAmounts.at(static_cast<std::size_t>(currentDonateItemIndex_));
  if (Economy::TicketDonate() < amount) return OnlineUIHelper::instance->ShowPopup(tooPoorToDonate);
  const RoomMoment now(TheOnline().core.service);
  Json players = Json::List();
  for (const std::string& player : Receivers(now)) players.Add(player);
  Trades::Make(
      "donation",
      Json::Record{{"index", currentDonateItemIndex_}, {"amount", amount}, {"players", players}, {"room", now.roomId}},
      [self = Ref<VisitorDonations>(*this)](Trades::State state, const std::string& word) {
        // The answer may come when this component is gone. Then only the changes on the screen are
        // skipped, since the registered functions do the paying and counting.
        if (self) self->OnAnswer(state, word);
      });
}

void VisitorDonations::OnAnswer(Trades::State state, const std::string& word) {
  if (state != Trades::State::Done) {
    DebugUtil::LogError("VisitorDonations", "OnAcceptDonateBtn", "Donate Fail,Err: " + word);
    // An open trade isn't settled yet, so the player is told that the gift will arrive later and
    // not that it failed.
    OnlineUIHelper::instance->ShowPopup(state == Trades::State::Open ? later : unreachable);
  }
  if (tray) tray->SetActive(false);
  if (auto* const bar = GetObject().FindAbove<OnlineVisitorUIHelper>()) bar->OnClickCloseBtns();
}

// --- The news ---

void VisitorDonations::ReceiveDonate(const models::RoomPlayerDonationData& donations, bool isReceiver) {
  const auto& all = donations.roomPlayerDonations;
  // The first look at a room takes the gifts that are already there as known, so that old ones
  // aren't announced. An empty optional means "not looked yet", which differs from a room without
  // gifts.
  if (!known_) known_.emplace(all.begin(), all.end());
  const auto isNew = [&](const models::RoomPlayerDonation& gift) {
    return std::ranges::none_of(*known_, [&](const models::RoomPlayerDonation& old) {
      // The time is compared too, because the same player can give more than once.
      return old.playerId == gift.playerId && old.donatedAt == gift.donatedAt;
    });
  };
  const auto gift = std::ranges::find_if(all, isNew);
  // Announces one gift per call. While the popup plays, a new gift isn't added to `known_`, so it
  // stays new and a later call shows it. Of two gifts that arrive together, the second has to wait
  // like this.
  if (gift == all.end() || donateDonePopup->IsPlaying()) return;
  known_->push_back(*gift);
  const std::string name = gift->playerName, amount = std::to_string(gift->amount);
  // This invisible sign keeps the player's name in front of the number in the Persian message, even if the name is
  // written in Latin letters.
  constexpr const char* rightToLeft = "\u200F";
  const char* const place = tray ? "اتاق" : "میز";
  donateReceiveText->Set({.fa = name + rightToLeft + " با " + amount + " بلیت از " + place + " حمایت کرد",
                          .en = name + " donated " + amount + " tickets"});
  // Reset leaves this object hidden, so it is switched on before the animation plays.
  donateDonePopup->GetObject().SetActive(true);
  donateDonePopup->Stop();
  donateDonePopup->Play();
  PlaySound(AudioManager::instance->achievementDone);
  if (isReceiver) MessageManager::instance->GetMessages();
}

void VisitorDonations::Reset() {
  ResetDonatePanel();
  // Forgets the list altogether instead of emptying it. With an empty list, the gifts already made
  // in the next room would all count as new.
  known_.reset();
  donateDonePopup->GetObject().SetActive(false);
}

}  // namespace veloria
