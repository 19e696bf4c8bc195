/*
 * Takes the entry fee for an online room and gives it back when the room is lost. Pay writes a
 * note of the amount, time, room and currency; Add, Return and RefundLostRoom find this note by
 * the room's id and change or delete it. Ordinary rooms share a single note, which the next
 * payment replaces, while talk rooms have one note each. Whether a room is already paid is decided
 * by the list in RejoinRecord, and not by these notes.
 */
#include "games/online/entry/EntryFee.h"

#include <sstream>

#include "base/FindBy.h"
#include "base/Words.h"
#include "games/online/core/RejoinRecord.h"
#include "player/PlayerData.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "services/analytics/GameAnalyticsUtil.h"

namespace veloria {

namespace {

GameAnalyticsCurrencyType CurrencyOf(const OnlineGameModeInfo& map) {
  return map.coinFee ? GameAnalyticsCurrencyType::Coin : GameAnalyticsCurrencyType::Ticket;
}

// The preference that stores the last entry fee that the player has paid, in the form "FEE TIME ROOM CURRENCY". If it
// was written by an older version of the game, the currency is missing.
constexpr RejoinValue<std::string> lastFee{"last_fee"};
// The preference that stores what the player has paid for each talk room that they have opened, and when the room
// closes. There may be several rooms, because they stay open while the player does something else.
constexpr RejoinValue<std::string> talkFees{"talk_fee"};
constexpr const char* coins = "coins";
constexpr float readingTime = 5;

// One payment note. Its endsAt also decides where it is stored: above 0 it belongs to the list of
// talk rooms, otherwise it is the single note of the last fee.
struct Paid {
  int fee = 0;
  std::int64_t at = 0;
  std::string room;
  std::string currency;
  std::int64_t endsAt = 0;  // when the talk room for which the player has paid closes, in seconds since 1970

  static Paid Read(const std::string& note) {
    Paid paid;
    // Fields that the note lacks keep their defaults: "50 1000 r1" gives an empty currency and an
    // endsAt of 0, and an empty note gives no room at all.
    std::istringstream(note) >> paid.fee >> paid.at >> paid.room >> paid.currency >> paid.endsAt;
    return paid;
  }
  static std::vector<Paid> Talks() {
    std::vector<Paid> talks;
    std::istringstream notes(talkFees.Get());
    for (std::string note; std::getline(notes, note, ';');) talks.push_back(Read(note));
    return talks;
  }
  static Paid For(const std::string& room) {
    const std::vector<Paid> talks = Talks();
    const Paid* const talk = FindBy(talks, &Paid::room, room);
    // The last fee may belong to a different room, so callers must compare the room before they
    // use the result.
    return talk ? *talk : Read(lastFee.Get());
  }

  std::string Note() const {
    const std::string note = std::to_string(fee) + " " + std::to_string(at) + " " + room + " " + currency;
    return endsAt > 0 ? note + " " + std::to_string(endsAt) : note;
  }
  // OtherTalks leaves out this room's earlier note, so writing replaces it. With notes for a and
  // b, writing a stores b, a semicolon and then a.
  void Write() const { endsAt > 0 ? talkFees.Set(OtherTalks() + Note()) : lastFee.Set(Note()); }
  void Forget() const { endsAt > 0 ? talkFees.Set(OtherTalks()) : lastFee.Set(""); }

 private:
  std::string OtherTalks() const {
    std::string notes;
    for (const Paid& talk : Talks()) {
      if (talk.room != room) notes += talk.Note() + ";";
    }
    return notes;
  }
};

}  // namespace

bool EntryFee::Check(const OnlineGameModeInfo& map, int fee) { return Economy::CheckCanPay(fee, map.coinFee); }

bool EntryFee::Pay(const OnlineGameModeInfo& map, const std::string& roomId, std::chrono::system_clock::time_point now,
                   std::int64_t talkEndsAt) {
  // Leaves before the note is written, so that returning to a room keeps the amount and time of
  // the first payment.
  if (RejoinRecord::IsPaid(roomId)) return true;
  const bool canPay = Economy::CanPay(map.pay, map.coinFee);
  const auto paidAt = std::chrono::duration_cast<std::chrono::milliseconds>(now.time_since_epoch()).count();
  // A player who can't pay gets a note too, with a fee of 0. RefundLostRoom then finds the room
  // but gives no money back.
  Paid{canPay ? map.pay : 0, paidAt, roomId, map.coinFee ? coins : "tickets", talkEndsAt}.Write();
  if (!canPay) return false;
  RejoinRecord::NotePaid(roomId);
  // Custom tables are told apart by price: the map "x" with a fee of 50 is booked as "x_50".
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

void EntryFee::Add(const std::string& roomId, int tickets, std::int64_t talkEndsAt) {
  Paid paid = Paid::For(roomId);
  // Without a note for this room, the amount would be added to another room's payment.
  if (paid.room != roomId) return;
  paid.fee += tickets;
  // An ordinary note must keep its 0, or Write would move it to the talk rooms.
  if (paid.endsAt > 0) paid.endsAt = talkEndsAt;
  paid.Write();
}

void EntryFee::Upload(const std::string& roomId) {
  PlayerData::Save("room_id", roomId);
  // Both callbacks reset the stored room, so that it stays set only until the upload is answered.
  const auto onAnswer = [](const Post::Respond&) { PlayerData::Save("room_id", "null"); };
  ProfileUpload::SaveOnline(onAnswer, onAnswer);
}

void EntryFee::Refund(const OnlineGameModeInfo& map, bool isWhole, OnlineScreens& screens) {
  screens.CloseWaitPage(isWhole ? Words{.fa = "ارتباط با سرور قطع شد و تمام ورودی بازگردانده شد",
                                        .en = "The whole entry fee was refunded"}
                                : Words{.fa = "نصف ورودی بازگردانده شد", .en = "Half of the entry fee was refunded"},
                        readingTime);
  // Half of an odd fee differs by currency: 25 coins give back 12, but 25 tickets give back 12.5.
  if (map.coinFee) {
    Economy::IncreaseCoin(isWhole ? map.pay : map.pay / 2, "Refund");
  } else {
    Economy::IncreaseTicket(static_cast<float>(map.pay) * (isWhole ? 1.0f : 0.5f), "Refund");
  }
  GameAnalyticsUtil::NewResourceEvent(FlowType::Source, CurrencyOf(map), static_cast<float>(map.pay), "Refund",
                                      "Refund");
}

Words EntryFee::LossOf(int fee) {
  Words words{.fa = "نبودید و جایتان سر میز از دست رفت.", .en = "You were away and lost your seat."};
  if (fee > 0) {
    words.fa += "\nورودی میز برنمی‌گردد.";
    words.en += "\nThe entry fee is gone.";
  }
  return words;
}

bool EntryFee::Return(const OnlineGameModeInfo& map, const std::string& roomId) {
  Paid paid = Paid::For(roomId);
  // The note limits what can be returned. After 50 of 50 were given back it holds 0, so a second
  // call returns false.
  if (map.pay <= 0 || paid.room != roomId || paid.fee < map.pay) return false;
  const Preferences::Hold hold;
  paid.fee -= map.pay;
  paid.Write();
  map.coinFee ? Economy::IncreaseCoin(map.pay, "Refund") : Economy::ReturnTickets(map.pay, "Refund");
  GameAnalyticsUtil::NewResourceEvent(FlowType::Source, CurrencyOf(map), static_cast<float>(map.pay), "Refund",
                                      "Refund");
  Upload(roomId);
  return true;
}

// Gives back everything that was paid for a room if the server's services started after the
// payment. Both times are in milliseconds: a payment at 5000 is refunded for a start at 8000, but
// not for one at 3000. Returns true also when the fee was 0, since the note is deleted and a
// counted loss is taken back.
bool EntryFee::RefundLostRoom(OnlineGameModeInfo map, const std::string& roomId, std::int64_t servicesBegan,
                              OnlineScreens& screens) {
  const Paid paid = Paid::For(roomId);
  if (paid.room != roomId || servicesBegan <= paid.at) return false;
  const Preferences::Hold hold;
  // Deleted before any money is given back, so that another call for this room finds no note and
  // refunds nothing.
  paid.Forget();
  const bool wasCounted = RejoinRecord::countedRoomId.Get() == roomId;
  if (wasCounted) {
    RejoinRecord::countedRoomId.Set("");
    Economy::TakeBackLose(map.id, true);
  }
  if (paid.fee > 0) {
    // The note decides the amount, including what Add has put on top, and the currency if it names
    // one. RefundLostTalks relies on this, because it passes an empty map.
    map.pay = paid.fee;
    if (!paid.currency.empty()) map.coinFee = paid.currency == coins;
    Refund(map, true, screens);
  } else if (wasCounted) {
    screens.CloseWaitPage({.fa = "ارتباط با سرور قطع شد و این بازی حساب نمی‌شود",
                           .en = "The connection to the server was lost, so this game doesn't count"},
                          readingTime);
  }
  ProfileUpload::SaveOnline();
  return true;
}

bool EntryFee::HasTalk() { return !talkFees.Get().empty(); }

void EntryFee::RefundLostTalks(std::int64_t servicesBegan, OnlineScreens& screens) {
  // Talks returns a copy, so the stored list can be rewritten during the loop.
  for (const Paid& talk : Paid::Talks()) {
    // The end is stored in seconds and the start of the services in milliseconds. A talk that had
    // closed before that start was not cut off, and isn't refunded.
    const bool wasRunning = servicesBegan < 1000 * talk.endsAt;
    if (wasRunning && RefundLostRoom({}, talk.room, servicesBegan, screens)) continue;
    // Drops the notes of talks that are over; a talk that is still open keeps its note for a later
    // check.
    if (std::time(nullptr) > talk.endsAt) talk.Forget();
  }
}

}  // namespace veloria
