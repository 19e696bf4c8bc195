/*
 * Takes entry fees, extra time and prediction tickets from the player, and gives them back when
 * what they paid for doesn't come about. Each payment leaves a short record in the device's
 * preferences, by which a later call settles or returns it. `Pay` leaves one for `RefundLost`;
 * extra time stays open until `CheckExtraTime` or `ReturnExtraTime` closes it, and a prediction
 * until it is kept or returned.
 */
#include "online/entry/EntryFee.h"

#include <sstream>

#include "analytics/GameAnalyticsUtil.h"
#include "base/Words.h"
#include "economy/Economy.h"
#include "economy/ProfileUpload.h"
#include "online/core/RejoinRecord.h"
#include "player/PlayerData.h"

namespace veloria {

namespace {

GameAnalyticsCurrencyType CurrencyOf(const OnlineGameModeInfo& map) {
  return map.coinFee ? GameAnalyticsCurrencyType::Coin : GameAnalyticsCurrencyType::Ticket;
}

// Tickets for a guess that has yet to be sent.
constexpr const char* openPrediction = "open_prediction";

// The same for more time in a room: "TICKETS ROOM END".
constexpr const char* openExtraTime = "open_extra_time";

struct ExtraTime {
  int tickets = 0;
  std::string room;
  std::int64_t endsAt = 0;
};
// Without a stored record the reading fails at once and the ticket count stays 0, which the
// callers take as nothing open.
ExtraTime ReadExtraTime() {
  ExtraTime paid;
  std::istringstream(Preferences::GetString(openExtraTime)) >> paid.tickets >> paid.room >> paid.endsAt;
  return paid;
}

// What was paid for the last game: "FEE TIME ROOM".
constexpr RejoinValue<std::string> lastFee{"last_fee"};

// Until the back end has heard of a payment, the profile names the room that it was for.
void Upload(const std::string& roomId) {
  PlayerData::Save("room_id", roomId);
  // Passed for both outcomes, so either one resets the entry, and to the text "null" rather than
  // an empty string.
  const auto onAnswer = [](const Post::Respond&) { PlayerData::Save("room_id", "null"); };
  ProfileUpload::SaveOnline(onAnswer, onAnswer);
}

}  // namespace

bool EntryFee::Check(const OnlineGameModeInfo& map, int fee) { return Economy::CheckCanPay(fee, map.coinFee); }

bool EntryFee::Pay(const OnlineGameModeInfo& map, const std::string& roomId,
                   std::chrono::system_clock::time_point now) {
  // A player who returns to a room that they have paid for gets in without a second charge.
  if (RejoinRecord::IsPaid(roomId)) return true;
  // Tested before anything is stored, so a refusal leaves no trace of a payment.
  if (!Economy::CanPay(map.pay, map.coinFee)) return false;
  RejoinRecord::NotePaid(roomId);
  const auto paidAt = std::chrono::duration_cast<std::chrono::milliseconds>(now.time_since_epoch()).count();
  lastFee.Set(std::to_string(map.pay) + " " + std::to_string(paidAt) + " " + roomId);
  // Custom maps are booked by price as well: id "m" with a fee of 50 gives "m_50".
  const std::string sink = map.isCustom ? map.id + "_" + std::to_string(map.pay) : map.id;
  if (map.coinFee) {
    Economy::DecreaseCoin(map.pay, sink);
  } else {
    Economy::DecreaseTicket(map.pay, sink);
  }
  GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, CurrencyOf(map), static_cast<float>(map.pay), "StartGame",
                                      "Online_" + NameOf(map.mapType) + "_" + map.id);
  Upload(roomId);
  return true;
}

void EntryFee::PayExtraTime(int tickets, const std::string& roomId, std::int64_t endsAt) {
  Economy::DecreaseTicket(tickets, "ExtraTime");
  Preferences::SetString(openExtraTime, std::to_string(tickets) + " " + roomId + " " + std::to_string(endsAt));
  Upload(roomId);
  Preferences::Save();  // before the room hears of it
}

// The record holds a single purchase, which another `PayExtraTime` would overwrite.
bool EntryFee::AwaitsExtraTime() { return ReadExtraTime().tickets > 0; }

void EntryFee::CheckExtraTime(const std::string& roomId, std::int64_t endsAt, bool isAnswered) {
  const ExtraTime paid = ReadExtraTime();
  if (paid.tickets <= 0 || paid.room != roomId) return;
  // A later end than the one stored at payment proves that the room got the extra time. With 1000
  // stored, 1600 closes the record; 1000 returns the tickets if the room has answered, and
  // otherwise leaves the purchase open.
  if (endsAt > paid.endsAt) {
    Preferences::Delete(openExtraTime);
  } else if (isAnswered) {
    ReturnExtraTime();
  }
}

void EntryFee::ReturnExtraTime() {
  const ExtraTime paid = ReadExtraTime();
  if (paid.tickets <= 0) return;
  // Deleted before the tickets go back, so that a second call finds nothing to return.
  Preferences::Delete(openExtraTime);
  Economy::ReturnTickets(paid.tickets, "ExtraTime");
  Upload(paid.room);
}

void EntryFee::PayPrediction(int tickets, const std::string& roomId) {
  Economy::DecreaseTicket(tickets, "Predict");
  Preferences::SetInt(openPrediction, tickets);
  GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, GameAnalyticsCurrencyType::Ticket, static_cast<float>(tickets),
                                      "Visitor", "Prediction");
  Upload(roomId);
  Preferences::Save();
}

void EntryFee::KeepPrediction() {
  Preferences::Delete(openPrediction);
  Preferences::Save();
}

// The stored number doesn't say which room the guess was for, hence "null".
void EntryFee::ReturnUnsentPrediction() { ReturnPrediction(Preferences::GetInt(openPrediction), "null"); }

void EntryFee::ReturnPrediction(int tickets, const std::string& roomId) {
  if (tickets <= 0) return;
  Preferences::Delete(openPrediction);
  Economy::ReturnTickets(tickets, "Predict");
  GameAnalyticsUtil::NewResourceEvent(FlowType::Source, GameAnalyticsCurrencyType::Ticket, static_cast<float>(tickets),
                                      "Visitor", "Prediction");
  Upload(roomId);
}

void EntryFee::Refund(const OnlineGameModeInfo& map, bool isWhole, OnlineScreens& screens) {
  constexpr float readingTime = 5;
  screens.CloseWaitPage(
      isWhole ? Words{.fa = "ارتباط با سرور قطع شد و تمام ورودی بازگردانده شد", .en = "All entry cost were refunded"}
              : Words{.fa = "نصف ورودی بازگردانده شد", .en = "Half entry cost were refunded"},
      readingTime);
  if (map.coinFee) {
    // Half a coin fee is rounded down, while half a ticket fee keeps its fraction: 25 gives back
    // 12 coins or 12.5 tickets.
    Economy::IncreaseCoin(isWhole ? map.pay : map.pay / 2, "Refund");
  } else {
    Economy::IncreaseTicket(static_cast<float>(map.pay) * (isWhole ? 1.0f : 0.5f), "Refund");
  }
  GameAnalyticsUtil::NewResourceEvent(FlowType::Source, CurrencyOf(map), static_cast<float>(map.pay), "Refund",
                                      "Refund");
}

// Takes the map by value because the amount stored at payment replaces its `pay`; whether coins or
// tickets go back still depends on the map passed in.
bool EntryFee::RefundLost(OnlineGameModeInfo map, const std::string& roomId, std::int64_t servicesBegan,
                          OnlineScreens& screens) {
  std::int64_t paidAt = 0;
  std::string room;
  std::istringstream(lastFee.Get()) >> map.pay >> paidAt >> room;
  // Refunds only if the services began after the payment, both in milliseconds since the epoch.
  // For a fee paid at 1000, a start at 2000 refunds it, and one at 1000 or earlier doesn't.
  if (room != roomId || map.pay <= 0 || servicesBegan <= paidAt) return false;
  // Cleared first, so that the same fee can't be refunded twice.
  lastFee.Set("");
  Refund(map, true, screens);
  ProfileUpload::SaveOnline();
  Preferences::Save();
  return true;
}

}  // namespace veloria
