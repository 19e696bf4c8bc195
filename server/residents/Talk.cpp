#include "server/residents/Talk.h"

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

Json TalkOf(std::int64_t day, const Json& lines) {
  constexpr std::int64_t aDay = 6;
  if (lines.Size() == 0) return lines;
  Json said = Json::List();
  for (std::int64_t i = day * aDay; i < (day + 1) * aDay; ++i) {
    said.Add(lines[static_cast<std::size_t>(i) % lines.Size()]);
  }
  return said;
}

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
    const std::size_t pause = i * 7 % 5;  // nobody talks by the clock
    core.realTime->Publish(speaker, message, std::chrono::minutes(hour * (count - i) / count - pause));
  }
}

void Discuss(Core& core, const Comments& below, const Json& item, const std::vector<std::string>& ids,
             const Json& comments) {
  constexpr std::chrono::minutes between{17};
  std::vector<Json> written;
  for (const Json& comment : comments.Entries()) {
    const std::size_t author = comment["by"].As<std::size_t>(),
                      answered = comment.GetChecked("answers", std::size_t{0});
    const auto ago = between * (comments.Size() - written.size());
    written.push_back(below.Write(core, item, ids.at(author), comment["text"].As<std::string>(),
                                  answered ? written.at(answered - 1) : Json(), ago));
    // Some words please many and others few, and now and then somebody isn't pleased at all.
    const std::size_t charm = 2 + (author * 5 + written.size() * 3) % 9;
    for (std::size_t i = 0; i < ids.size(); ++i) {
      const std::size_t mood = (i * 7 + author) % 13;
      if (i != author && mood < charm) Comments::Judge(core, written.back(), ids[i], mood > 0 || i % 3 != 0);
    }
  }
}

void WriteTo(Core& core, const std::string& resident, const std::string& player, const Words& text) {
  constexpr std::int32_t threeDays = 3 * 24 * 60;
  core.realTime->Publish(resident, net::PrivateMessage{.receiverId = player,
                                                       .message = players::TextFor(core, player, text),
                                                       .properties = SignatureOf(core, resident),
                                                       .ttl = threeDays});
}

}  // namespace veloria::server::residents
