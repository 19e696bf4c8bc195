/*
 * Holds at most one emoji with the time it is due. The start or end of a game sets it, and Tick
 * sends it once in the name of a resident picked by chance.
 */
#include "server/games/Courtesy.h"

namespace veloria::server {

namespace {

// The numbers of these emojis in the game's list.
constexpr int smile = 7, rose = 9, tea = 10;
// A greeting comes when the players already see the table.
constexpr std::chrono::seconds tableAppears{4};

}  // namespace

void Courtesy::OnStarted() {
  constexpr int greetings[] = {smile, rose, tea};
  next_ = {greetings[random_.Range(0, 3)], Clock::now() + tableAppears};
}

// Replaces a greeting that still waits, so a game that ends within four seconds shows only this
// emoji.
void Courtesy::OnEnded() { next_ = {random_.Range(0, 2) ? rose : tea, Clock::now()}; }

void Courtesy::Tick() {
  if (!next_ || Clock::now() < next_->due) return;
  const int emoji = next_->number;
  // Cleared before a speaker is sought, so without residents the emoji is dropped, not tried
  // again.
  next_.reset();
  std::vector<std::string> residents;
  for (const models::RoomOnlinePlayer& player : players_) {
    if (IsResident(player)) residents.push_back(player.playerId);
  }
  if (residents.empty()) return;
  const std::string& speaker = residents[random_.Range(0, static_cast<int>(residents.size()))];
  room_.Call(speaker, {.roomId = room_.Id(),
                       .functionName = "OnEmojiReaction",
                       .fullMethodName = "OnlineSystem.Cores.OnlineEventManager",
                       .functionParameters = {{emoji, speaker}}});
}

}  // namespace veloria::server
