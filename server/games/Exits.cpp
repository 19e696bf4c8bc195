/*
 * Delivers notices as a property of one player, and removes players in two steps: SendOut tells
 * them why and notes a time, and Tick makes them leave once that has come.
 */
#include "server/games/Exits.h"

#include "models/room/RecordPlaces.h"

namespace veloria::server {

namespace {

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

void Exits::SendOut(const std::string& player, const Words& why) {
  Send(room_, player, why, {.kickPlayerOut = true});
  // A repeated call shows its notice again but keeps the first deadline.
  leaving_.try_emplace(player, Clock::now() + std::chrono::seconds(1));
}

void Exits::Tick() {
  while (true) {
    const auto due = std::ranges::find_if(leaving_, [](const auto& entry) { return Clock::now() >= entry.second; });
    if (due == leaving_.end()) return;
    // Copied because erasing destroys the key. The entry is gone before Leave runs, and the search
    // then starts anew, so no iterator outlives a change.
    const std::string player = due->first;
    leaving_.erase(due);
    if (room_.HasSeat(player)) room_.Leave(player, false);
  }
}

}  // namespace veloria::server
