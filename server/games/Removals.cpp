/*
 * Tells players why they must go, and takes them out of the room once their time is over.
 * `SendOut`, `SendAway` and `WatchSilence` only write deadlines into two maps; `Tick` has to be
 * called regularly to act on them.
 */
#include "server/games/Removals.h"

#include "models/room/RecordPlaces.h"

namespace veloria::server {

namespace {

constexpr std::chrono::seconds wordsAreRead{1}, longestSilence{10};

void Send(Room& room, const std::string& player, const Words& words, models::PlayerMessageData message) {
  if (!room.HasSeat(player)) return;
  message.type = models::MessageType::PopUp;
  message.textPayloadEn = words.en;
  message.textPayloadFa = words.fa;
  room.SetPlayerProperties(room.Id(), player, {models::Property(message)});
}

}  // namespace

void Notify(Room& room, const std::string& player, const Words& words,
            models::Dictionary<std::string, models::Text> extra) {
  Send(room, player, words, {.properties = std::move(extra)});
}

void Removals::SendOut(const std::string& player, const Words& why) {
  Send(room_, player, why, {.kickPlayerOut = true});
  // A player who is already leaving keeps the first deadline and the first kind of removal.
  leaving_.try_emplace(player, Removal{Clock::now() + wordsAreRead});
}

void Removals::SendAway(const std::string& player, const Words& why) {
  Send(room_, player, why, {});
  leaving_.try_emplace(player, Removal{Clock::now() + wordsAreRead, true});
}

void Removals::WatchSilence(const std::string& player) { silent_[player] = {Clock::now() + longestSilence}; }

void Removals::Tick() {
  for (auto* const waiting : {&leaving_, &silent_}) {
    while (true) {
      const auto due =
          std::ranges::find_if(*waiting, [](const auto& entry) { return Clock::now() >= entry.second.at; });
      if (due == waiting->end()) break;
      // The entry is copied before it is erased, and the search begins anew after each removal, so
      // no iterator is used after its entry is gone.
      const auto [player, removal] = *due;
      waiting->erase(due);
      if (room_.HasSeat(player)) room_.Leave(player, removal.becomesInactive);
    }
  }
}

}  // namespace veloria::server
