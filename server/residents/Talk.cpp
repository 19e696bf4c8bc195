/*
 * Turns residents' words into chat messages, comments with votes, and private letters. Chat and
 * letters are published through RealTime with the writer's signature, while discussions go through
 * the players' comments. Lines, pauses and votes are computed from positions and the day instead
 * of being drawn at random, so the same input gives the same conversation.
 */
#include "server/residents/Talk.h"

#include "server/chat/Invitation.h"
#include "server/chat/Messages.h"
#include "server/players/Exposed.h"
#include "server/players/Players.h"
#include "server/realtime/RealTime.h"

namespace veloria::server::residents {

namespace {

net::TextMap SignatureOf(Core& core, const std::string& resident) {
  return Signature(players::PublicProfileOf(core, resident));
}

}  // namespace

void Say(Core& core, const Remark& remark, std::chrono::minutes ago) {
  net::ChannelMessage message{.channelName = remark.channel,
                              .message = remark.words.fa,
                              .properties = SignatureOf(core, remark.speaker),
                              .ttl = remark.minutesToLive};
  (*message.properties)["channelName"] = remark.channel;
  // The body is Persian; the English text travels as a property, and only if it differs.
  if (remark.words.en != remark.words.fa) (*message.properties)[inEnglish] = remark.words.en;
  if (!remark.answered.empty()) {
    // When a chat message quotes another one, adds empty fields for the quoted text and its author. The chat's store
    // fills them in.
    for (const char* quoted : {"r_name", "r_msg", "r_clientId", "r_verification_type"}) (*message.properties)[quoted];
    (*message.properties)["r_messageId"] = remark.answered;
    (*message.properties)["reply"] = "True";
  }
  RealTime::Of(core).Publish(remark.speaker, message, ago);
}

void TalkIn(Core& core, const std::string& channel, const std::vector<std::string>& speakers, const Json& lines,
            std::int64_t day) {
  constexpr std::size_t hour = 55, aDay = 6;
  constexpr std::int32_t twoDays = 2 * 24 * 60;
  // Without lines the loop doesn't run, which keeps the remainder below from dividing by zero.
  // Whenever there are lines, `speakers` needs at least one entry.
  for (std::size_t i = 0; i < aDay && lines.Size() > 0; ++i) {
    // With 20 lines, day 3 takes entries 18, 19, 0, 1, 2 and 3.
    const Json& line = lines[(static_cast<std::size_t>(day) * aDay + i) % lines.Size()];
    // The pauses between messages have different lengths, as in a real conversation.
    const std::size_t pause = i * 7 % 5;
    // The six ages are 55, 43, 32, 26, 15 and 9 minutes. The pause must stay below the other term,
    // since the subtraction is unsigned.
    Say(core,
        {.speaker = speakers[i % speakers.size()],
         .channel = channel,
         .words = {.fa = line["fa"].As<std::string>(), .en = line["en"].As<std::string>()},
         .minutesToLive = twoDays},
        std::chrono::minutes(hour * (aDay - i) / aDay - pause));
  }
}

void Discuss(Core& core, const players::Comments& below, const Json& item, const std::vector<std::string>& ids,
             const Json& comments) {
  constexpr std::chrono::minutes between{17};
  std::vector<Json> written;
  for (const Json& comment : comments.Entries()) {
    const std::size_t author = comment["by"].As<std::size_t>(),
                      answered = comment.GetChecked("answers", std::size_t{0});
    // Three comments get the ages 51, 34 and 17 minutes, so a reply is newer than what it answers.
    const auto ago = between * (comments.Size() - written.size());
    // A reply can only name an earlier entry, because `at` throws for one that isn't written yet.
    written.push_back(below.Write(core, item, ids.at(author), comment["text"].As<std::string>(),
                                  answered ? written.at(answered - 1) : Json(), ago));
    // Some comments are liked by many and others by few, and now and then somebody dislikes one.
    const std::size_t charm = 2 + (author * 5 + written.size() * 3) % 9;
    for (std::size_t i = 0; i < ids.size(); ++i) {
      // For the first comment, by author 2, charm is 6: resident 0 has mood 2 and likes it,
      // resident 1 has mood 9 and doesn't vote, resident 9 has mood 0 and dislikes it.
      const std::size_t mood = (i * 7 + author) % 13;
      if (i != author && mood < charm) players::Comments::Vote(core, written.back(), ids[i], mood > 0 || i % 3 != 0);
    }
  }
}

void WriteTo(Core& core, const std::string& resident, const std::string& player, const Words& text) {
  constexpr std::int32_t threeDays = 3 * 24 * 60;
  // Unlike a chat message, a letter has one reader, so it carries only the text chosen for them.
  RealTime::Of(core).Publish(resident, net::PrivateMessage{.receiverId = player,
                                                           .message = players::TextFor(core, player, text),
                                                           .properties = SignatureOf(core, resident),
                                                           .ttl = threeDays});
}

}  // namespace veloria::server::residents
