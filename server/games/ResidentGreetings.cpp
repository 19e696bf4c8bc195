#include "server/games/ResidentGreetings.h"

namespace veloria::server {

namespace {

// The numbers of these emojis in the game's list.
constexpr int smile = 7, rose = 9, tea = 10;
// The number of the phrase "Partners again!" in assets/settings/QuickPhrases.json.
constexpr int partnersAgain = 10;
// A greeting comes when the players already see the table.
constexpr std::chrono::seconds tableAppears{4};

}  // namespace

void ResidentGreetings::OnStarted(const std::string& oldPartner) {
  constexpr int greetings[] = {smile, rose, tea};
  const int greeting = oldPartner.empty() ? greetings[random_.Range(0, 3)] : partnersAgain;
  next_ = {greeting, Clock::now() + tableAppears, oldPartner};
}

void ResidentGreetings::OnEnded() { next_ = {random_.Range(0, 2) ? rose : tea, Clock::now(), {}}; }

void ResidentGreetings::Tick() {
  if (!next_ || Clock::now() < next_->due) return;
  const Remark remark = *std::exchange(next_, std::nullopt);
  std::string speaker = remark.speaker;
  if (speaker.empty()) {
    std::vector<std::string> residents;
    for (const models::RoomOnlinePlayer& player : players_) {
      if (IsResident(player)) residents.push_back(player.playerId);
    }
    if (residents.empty()) return;
    speaker = residents[random_.Range(0, static_cast<int>(residents.size()))];
  }
  room_.Call(speaker, {.roomId = room_.Id(),
                       .functionName = std::string(remark.speaker.empty() ? "OnEmojiReaction" : "OnTextReaction"),
                       .fullMethodName = "OnlineSystem.Cores.OnlineEventManager",
                       .functionParameters = {{remark.number, speaker}}});
}

}  // namespace veloria::server
