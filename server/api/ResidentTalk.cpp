/*
 * Publishes messages in the residents' names, to channels and to single players, and looks up
 * whether a resident has replied. Each message is signed from what the resident's record exposes
 * at the moment of sending.
 */
#include "server/api/ResidentTalk.h"

#include "server/chat/Invitation.h"
#include "server/players/Exposed.h"
#include "server/players/Players.h"
#include "server/realtime/RealTime.h"

namespace veloria::server::residents {

namespace {

net::TextMap SignatureOf(Core& core, const std::string& resident) {
  return Signature(players::Exposure(core, players::Row(core, resident)));
}

}  // namespace

// The speakers take turns by line, starting over after the last, so there must be at least one if
// there are lines.
void TalkIn(Core& core, const std::string& channel, const std::vector<std::string>& speakers, const Json& lines,
            std::int32_t minutesToLive) {
  constexpr std::size_t hour = 55;
  const std::size_t count = lines.Size();
  for (std::size_t i = 0; i < count; ++i) {
    const std::string& speaker = speakers[i % speakers.size()];
    net::ChannelMessage message{.channelName = channel,
                                .message = lines[i].As<std::string>(),
                                .properties = SignatureOf(core, speaker),
                                .ttl = minutesToLive};
    (*message.properties)["channelName"] = channel;
    // Gives 0, 2, 4, 1, 3 and then repeats. Five lines thus get 55, 42, 29, 21 and 8 minutes
    // instead of even steps of 11.
    const std::size_t pause = i * 7 % 5;  // nobody talks by the clock
    core.realTime->Publish(speaker, message, std::chrono::minutes(hour * (count - i) / count - pause));
  }
}

void WriteTo(Core& core, const std::string& resident, const std::string& player, const players::Words& text) {
  constexpr std::int32_t threeDays = 3 * 24 * 60;
  core.realTime->Publish(resident, net::PrivateMessage{.receiverId = player,
                                                       .message = text.For(core, player),
                                                       .properties = SignatureOf(core, resident),
                                                       .ttl = threeDays});
}

// Only messages after the author's first one count: if that has id 12, a resident's message 5 is
// no answer, but 15 is. If the author never wrote, min(id) is NULL, the comparison fails and the
// result is false.
bool HasAnswered(Core& core, const std::string& resident, const std::string& author) {
  return !core.database
              .First(
                  "SELECT 1 FROM chat_messages WHERE sender = ?1 AND receiver = ?2"
                  " AND id > (SELECT min(id) FROM chat_messages WHERE sender = ?2 AND receiver = ?1)",
                  {resident, author})
              .IsNull();
}

}  // namespace veloria::server::residents
