/*
 * Keeps the books for paid requests, with one preference for each kind of wish. Pay takes the
 * tickets and writes the note; later either Settle deletes it, or Return deletes it and gives the
 * tickets back. Follow chooses between the two by the end of the talk.
 */
#include "online/entry/PaidWish.h"

#include <sstream>

#include "economy/Economy.h"
#include "engine/platform/Preferences.h"
#include "online/entry/EntryFee.h"

namespace veloria {

const PaidWish PaidWish::extraTime("open_extra_time", "ExtraTime", nullptr);
const PaidWish PaidWish::prediction("open_prediction", "Predict", "Prediction");

// A missing or shorter note stops the reading early, and the remaining fields keep their defaults:
// "5" gives 5 tickets, room "null" and end 0.
PaidWish::Note PaidWish::Read() const {
  Note note;
  std::istringstream(Preferences::GetString(key_)) >> note.tickets >> note.roomId >> note.endsAt;
  return note;
}

void PaidWish::Pay(int tickets, const std::string& roomId, std::int64_t endsAt) const {
  const Preferences::Hold hold;
  Economy::DecreaseTicket(tickets, sink_);
  if (endsAt > 0) {
    Preferences::SetString(key_, std::to_string(tickets) + " " + roomId + " " + std::to_string(endsAt));
  } else {
    Preferences::SetInt(key_, tickets);
  }
  Report(FlowType::Sink, tickets, roomId);
}

void PaidWish::Settle() const {
  const Preferences::Hold hold;
  Preferences::Delete(key_);
}

void PaidWish::Doubt(int tickets) const {
  const Preferences::Hold hold;
  Preferences::SetInt(key_, tickets);
}

void PaidWish::Return(int tickets, const std::string& roomId) const {
  // Without a note Read gives 0 tickets, so a second Return() pays nothing.
  if (tickets <= 0) return;
  const Preferences::Hold hold;
  Preferences::Delete(key_);
  Economy::ReturnTickets(tickets, sink_);
  Report(FlowType::Source, tickets, roomId);
}

void PaidWish::Follow(const std::string& roomId, std::int64_t endsAt, bool isAnswered) const {
  const Note note = Read();
  if (note.roomId != roomId) return;
  // With the note "5 r1 1000", an end of 1600 settles it and adds 5 tickets to the room's fee. An
  // unchanged end returns them, but only once isAnswered is true.
  if (endsAt > note.endsAt) {
    const Preferences::Hold hold;
    EntryFee::Add(roomId, note.tickets, endsAt);
    Settle();
  } else if (isAnswered) {
    Return(note.tickets, roomId);
  }
}

void PaidWish::Report(FlowType flow, int tickets, const std::string& roomId) const {
  if (reported_) {
    GameAnalyticsUtil::NewResourceEvent(flow, GameAnalyticsCurrencyType::Ticket, static_cast<float>(tickets), "Visitor",
                                        reported_);
  }
  EntryFee::Upload(roomId);
}

}  // namespace veloria
