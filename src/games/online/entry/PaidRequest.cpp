/*
 * Keeps a stored note of tickets paid for a request until the outcome is known. Pay takes the
 * tickets and writes the note; then MarkConfirmed deletes it, or Return deletes it and gives the
 * tickets back. CheckProlonged picks between these two by comparing closing times.
 */
#include "games/online/entry/PaidRequest.h"

#include <sstream>

#include "engine/platform/Preferences.h"
#include "games/online/entry/EntryFee.h"
#include "player/economy/Economy.h"

namespace veloria {

const PaidRequest PaidRequest::extraTime("open_extra_time", "ExtraTime", nullptr);
const PaidRequest PaidRequest::prediction("open_prediction", "Predict", "Prediction");

PaidRequest::Note PaidRequest::Read() const {
  Note note;
  // If the note is missing or only a number, the failed reads leave the defaults: "5" gives 5
  // tickets, room "null" and end 0.
  std::istringstream(Preferences::GetString(key_)) >> note.tickets >> note.roomId >> note.endsAt;
  return note;
}

void PaidRequest::Pay(int tickets, const std::string& roomId, std::int64_t endsAt) const {
  const Preferences::Hold hold;
  Economy::DecreaseTicket(tickets, sink_);
  if (endsAt > 0) {
    Preferences::SetString(key_, std::to_string(tickets) + " " + roomId + " " + std::to_string(endsAt));
  } else {
    Preferences::SetInt(key_, tickets);
  }
  Report(FlowType::Sink, tickets, roomId);
}

void PaidRequest::MarkConfirmed() const {
  const Preferences::Hold hold;
  Preferences::Delete(key_);
}

void PaidRequest::MarkUnconfirmed(int tickets) const {
  const Preferences::Hold hold;
  Preferences::SetInt(key_, tickets);
}

void PaidRequest::Return(int tickets, const std::string& roomId) const {
  if (tickets <= 0) return;
  const Preferences::Hold hold;
  // With the note gone, a second Return() reads 0 tickets and stops above, so nothing is refunded
  // twice.
  Preferences::Delete(key_);
  Economy::ReturnTickets(tickets, sink_);
  Report(FlowType::Source, tickets, roomId);
}

void PaidRequest::CheckProlonged(const std::string& roomId, std::int64_t endsAt, bool isAnswered) const {
  const Note note = Read();
  if (note.roomId != roomId) return;
  // With the note "3 r1 1000", an end of 1600 confirms the payment. An end of 1000 returns the 3
  // tickets if `isAnswered` is true, and otherwise leaves the note for a later check.
  if (endsAt > note.endsAt) {
    const Preferences::Hold hold;
    EntryFee::Add(roomId, note.tickets, endsAt);
    MarkConfirmed();
  } else if (isAnswered) {
    Return(note.tickets, roomId);
  }
}

void PaidRequest::Report(FlowType flow, int tickets, const std::string& roomId) const {
  if (reported_) {
    GameAnalyticsUtil::NewResourceEvent(flow, GameAnalyticsCurrencyType::Ticket, static_cast<float>(tickets), "Visitor",
                                        reported_);
  }
  EntryFee::Upload(roomId);
}

}  // namespace veloria
