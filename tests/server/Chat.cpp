/*
 * Tests chat in channels and private messages as clients see it, over links that Peer opens to the
 * server. Enter makes such a link, which lasts as long as the returned pointer; Subscribe joins
 * channels and returns their history, and Say publishes a message and waits for its echo. Where a
 * request gets no answer, some tests put an Ask behind it, because its reply shows that the
 * earlier request was dealt with. Some tests also write to the database or publish from inside the
 * server, to set up what a client can't send.
 */
#include <gmock/gmock.h>

#include "server/realtime/RealTime.h"
#include "tests/server/Fixture.h"
#include "tests/server/Peer.h"
#include "tests/server/Player.h"

using namespace veloria;
using namespace veloria::server;
using testing::ElementsAre;
using Action = Peer::Action;

namespace {

class ChatTest : public ServicesTest {
 protected:
  // A link made inside an expression closes at the end of that statement, so `*Enter(...)` as an
  // argument is a short visit.
  std::unique_ptr<Peer> Enter(const std::string& id) { return std::make_unique<Peer>(*services, "chat", id); }

  static std::vector<std::string> Subscribe(Peer& peer, std::vector<std::string> channels, int history) {
    const auto reply =
        peer.Ask<net::SubscribeResponse>(Action::SubscribeTextChannel, net::ChatSubscribeRequest{channels, history});
    // The reply must name the channels exactly as asked for, so this helper doesn't suit requests
    // with repeated names.
    EXPECT_EQ(reply.channelNamesSubscribed, channels);
    std::vector<std::string> texts;
    for (const auto& message : *reply.messagesFromHistory) {
      texts.push_back(*message.channelName + ": " + *message.message);
    }
    return texts;
  }
  static net::ChannelMessage Say(Peer& peer, const std::string& channel, const std::string& text, int minutes = 5) {
    // This message claims to be from Khosrow. The server ignores that, and names the player who has really sent it.
    return peer.Ask<net::ChannelMessage>(
        Action::PublishMessage,
        net::ChannelMessage{.channelName = channel, .senderId = "Khosrow", .message = text, .ttl = minutes});
  }
};

TEST_F(ChatTest, ChannelsKeepWhatWasSaidAlsoOverARestart) {
  {
    const auto shirin = Enter("Shirin"), farhad = Enter("Farhad");
    EXPECT_TRUE(Subscribe(*farhad, {"garden"}, 10).empty());
    const auto first = Say(*shirin, "garden", "salam");
    EXPECT_EQ(first.senderId, "Shirin");
    EXPECT_EQ(farhad->Await<net::ChannelMessage>(Action::PublishMessage).messageId, first.messageId);
    Say(*shirin, "tower", "one");
    Say(*shirin, "tower", "two");
    const auto third = Say(*shirin, "tower", "three");
    // A lifetime of 0 minutes is over at once: the sender gets the reply, but the histories below
    // don't have the message.
    Say(*shirin, "garden", "already over", 0);

    // Checks that players can't edit or remove the messages of others.
    farhad->Send(Action::UpdateChannelMessage, net::UpdateChannelMessageRequest{first.messageId, "garden", "no"});
    // The two requests take their texts in different orders: the id comes first when editing, and
    // the channel comes first when removing.
    farhad->Send(Action::RemoveChannelMessage, net::RemoveChannelMessageRequest{"tower", third.messageId});
    // This answer arrives after the two requests above were handled, so the history below would
    // show their effect, if they had one. The count is 1 because Shirin writes in the garden
    // without having joined.
    EXPECT_EQ(farhad
                  ->Ask<net::CountSubscribersResponse>(Action::CountChannelSubscribers,
                                                       net::CountSubscribersRequest{"garden"})
                  .subscribersCount,
              1);
    EXPECT_THAT(Subscribe(*Enter("Khosrow"), {"garden"}, 10), ElementsAre("garden: salam"));
    shirin->Send(Action::UpdateChannelMessage, net::UpdateChannelMessageRequest{first.messageId, "garden", "dorood"});
    // Farhad's own attempt with `no` must not have been sent around, or this would find it first.
    const auto edited = farhad->Await<net::ChannelMessage>(Action::UpdateChannelMessage);
    EXPECT_EQ(edited.message, "dorood");
    EXPECT_TRUE(edited.editedAt);
    EXPECT_EQ(edited.createAt, first.createAt);
    shirin->Ask<net::RemoveChannelMessageResponse>(Action::RemoveChannelMessage,
                                                   net::RemoveChannelMessageRequest{"tower", third.messageId});
  }
  Restart();
  EXPECT_THAT(Subscribe(*Enter("Khosrow"), {"garden", "tower"}, 10),
              ElementsAre("garden: dorood", "tower: one", "tower: two"));
  EXPECT_THAT(Subscribe(*Enter("Khosrow"), {"tower"}, 1), ElementsAre("tower: two"));
}

TEST_F(ChatTest, AnswersQuoteWhatWasReallySaid) {
  const auto shirin = Enter("Shirin"), farhad = Enter("Farhad"), khosrow = Enter("Khosrow");
  // Farhad claims to quote Khosrow. The result shows which author and words the server put in
  // place of the claim, or `False//` if it took the quote away.
  const auto answer = [&](const net::Text& id) {
    const auto said = farhad->Ask<net::ChannelMessage>(
        Action::PublishMessage, net::ChannelMessage{.channelName = "garden",
                                                    .message = "hey",
                                                    .properties = {{{"reply", "True"},
                                                                    {"r_messageId", id.value_or("")},
                                                                    {"r_clientId", "Khosrow"},
                                                                    {"r_msg", "I am a thief"}}},
                                                    .ttl = 5});
    const auto& properties = *said.properties;
    return properties.at("reply") + "/" + properties.at("r_clientId") + "/" + properties.at("r_msg");
  };
  const auto letter = [&](const std::string& to) {
    return shirin->Ask<net::PrivateMessage>(Action::SendPrivateMessage,
                                            net::PrivateMessage{.receiverId = to, .message = "hush", .ttl = 5});
  };
  EXPECT_EQ(answer(Say(*shirin, "garden", "salam").messageId), "True/Shirin/salam");
  EXPECT_EQ(answer(letter("Farhad").messageId), "True/Shirin/hush");
  EXPECT_EQ(answer(letter("Khosrow").messageId), "False//") << "it isn't for the player's eyes";
  EXPECT_EQ(answer("12345"), "False//");
  EXPECT_EQ(answer({}), "False//");
  // Adds 250 messages with the ids 1001 to 1250 that ended long ago. A new message clears away
  // some ended ones, but 1250 is still in the table when it is quoted, so the server has to check
  // its end as well.
  services->Shared().database.Query(
      "WITH RECURSIVE former (id) AS (SELECT 1001 UNION ALL SELECT id + 1 FROM former LIMIT 250)"
      " INSERT INTO chat_messages (id, channel, sender, message, ttl, created_at, ends_at)"
      " SELECT id, 'garden', 'Shirin', 'long ago', 5, 0, 1 FROM former");
  EXPECT_EQ(answer("1250"), "False//") << "it is over, though one word doesn't clear so many away";
}

TEST_F(ChatTest, CardsThatLeadSomewhereComeFromTheServicesAlone) {
  const auto shirin = Enter("Shirin"), farhad = Enter("Farhad");
  const net::TextMap card{
      {{"reaction", "1"}, {"dozuriz_message_type", "Url"}, {"dozuriz_message_payload", "https://a"}}};
  const auto word = shirin->Ask<net::ChannelMessage>(
      Action::PublishMessage,
      net::ChannelMessage{.channelName = "garden", .message = "a", .properties = card, .ttl = 5});
  const auto edited = shirin->Ask<net::ChannelMessage>(
      Action::UpdateChannelMessage, net::UpdateChannelMessageRequest{word.messageId, "garden", "b", card});
  const auto letter = shirin->Ask<net::PrivateMessage>(
      Action::SendPrivateMessage,
      net::PrivateMessage{.receiverId = "Farhad", .message = "a", .properties = card, .ttl = 5});
  // Publishing, editing and private letters must all drop the card's type and payload; the
  // reaction stays.
  for (const net::TextMap& properties : {word.properties, edited.properties, letter.properties}) {
    EXPECT_THAT(*properties, ElementsAre(testing::Pair("reaction", "1")));
  }
}

TEST_F(ChatTest, AnswersDontBringBackWhatWasRemoved) {
  const auto shirin = Enter("Shirin"), farhad = Enter("Farhad");
  const auto rude = Say(*shirin, "garden", "rude words");
  const auto answer = [&] {
    // The zero in front makes a different text of the same number, so the server must look the
    // message up by number for the quote to be found and later cleared.
    const net::TextMap quote{{{"r_messageId", "0" + *rude.messageId}, {"r_msg", "rude words"}}};
    return farhad
        ->Ask<net::ChannelMessage>(
            Action::PublishMessage,
            net::ChannelMessage{.channelName = "garden", .message = "hey", .properties = quote, .ttl = 5})
        .properties->at("r_msg");
  };
  EXPECT_EQ(answer(), "rude words");
  shirin->Ask<net::RemoveChannelMessageResponse>(Action::RemoveChannelMessage,
                                                 net::RemoveChannelMessageRequest{"garden", rude.messageId});
  EXPECT_EQ(answer(), "Removed By Admin");
  const auto history = Enter("Khosrow")->Ask<net::SubscribeResponse>(Action::SubscribeTextChannel,
                                                                     net::ChatSubscribeRequest{{{"garden"}}, 10});
  ASSERT_EQ(history.messagesFromHistory->size(), 2u);
  // Both answers are checked: the second was written after the removal, but the first already held
  // the rude words and must have been changed where it is stored.
  for (const auto& kept : *history.messagesFromHistory) EXPECT_EQ(kept.properties->at("r_msg"), "Removed By Admin");
}

TEST_F(ChatTest, ResidentsTalkOfOtherThingsEachDay) {
  options.isLivedIn = true;
  Restart();
  std::set<std::string> said;
  for (int day = 0; day < 3; ++day) {
    SetClock(std::chrono::hours(24) * day);
    Api().SignIn("anybody");
    const Json head = services->Shared().database.First("SELECT player FROM clan_members WHERE clan = 1");
    // The history limit holds for each channel separately, so 6 from two channels make 12 lines.
    // The reader is a member of clan 1, whose channel is `1-chat`.
    const std::vector<std::string> today = Subscribe(*Enter(head["player"].As<std::string>()), {"Global", "1-chat"}, 6);
    EXPECT_EQ(today.size(), 12u);
    // The set lives through the three days, so a line that was said on day 0 fails on day 1 or 2,
    // and one said twice in a day fails as well.
    for (const std::string& line : today) EXPECT_TRUE(said.insert(line).second) << line << ", on day " << day;
  }
}

TEST_F(ChatTest, WhatResidentsSayIsReadInEverybodysLanguage) {
  Player shirin(*services, "one"), sara(*services, "two");
  sara.Upload({{"lan", "en"}}, {});
  const auto readsPersian = Enter(shirin.id), readsEnglish = Enter(sara.id);
  // Plain pointers serve here because a unique_ptr can't be copied out of an initializer list.
  for (Peer* const reader : {&*readsPersian, &*readsEnglish}) Subscribe(*reader, {"garden"}, 0);
  const net::TextMap both{{{"in_english", "hello"}}};
  // Publishes from inside the server, in Shirin's name. This way `in_english` is taken as a
  // translation; the same property from a client, further down, changes nothing.
  RealTime::Of(services->Shared())
      .Publish(shirin.id,
               net::ChannelMessage{.channelName = "garden", .message = "سلام", .properties = both, .ttl = 5});
  for (const auto& [reader, words] : {std::pair(&*readsPersian, "سلام"), {&*readsEnglish, "hello"}}) {
    const auto heard = reader->Await<net::ChannelMessage>(Action::PublishMessage);
    EXPECT_EQ(heard.message, words);
    // The history is translated for its reader just like the message that arrives live.
    EXPECT_THAT(Subscribe(*reader, {"garden"}, 5), ElementsAre(std::string("garden: ") + words));
  }
  // Texts that players write aren't translated, so readers of both languages get the same words.
  readsPersian->Send(Action::PublishMessage,
                     net::ChannelMessage{.channelName = "garden", .message = "dorood", .properties = both, .ttl = 5});
  EXPECT_EQ(readsEnglish->Await<net::ChannelMessage>(Action::PublishMessage).message, "dorood");
}

TEST_F(ChatTest, PrivateMessagesReachTheTwoAndNobodyElse) {
  const auto shirin = Enter("Shirin"), farhad = Enter("Farhad"), khosrow = Enter("Khosrow");
  const auto write = [](Peer& from, const std::string& to, const std::string& text) {
    return from.Ask<net::PrivateMessage>(Action::SendPrivateMessage,
                                         net::PrivateMessage{.receiverId = to, .message = text, .ttl = 60});
  };
  const auto history = [](Peer& peer, const std::string& other) {
    std::vector<std::string> texts;
    const auto reply = peer.Ask<net::PrivateMessageHistoryResponse>(Action::PrivateMessageHistory,
                                                                    net::PrivateMessageHistoryRequest{other, 10});
    for (const auto& message : *reply.messages) texts.push_back(*message.senderId + ": " + *message.message);
    return texts;
  };
  // Nobody called gone has entered. If this letter were echoed to Shirin, the next reply she reads
  // would be `lost` instead of `a`.
  shirin->Send(Action::SendPrivateMessage, net::PrivateMessage{.receiverId = "gone", .message = "lost", .ttl = 60});
  const auto first = write(*shirin, "Farhad", "a");
  EXPECT_EQ(first.message, "a") << "a letter to nobody isn't sent";
  EXPECT_EQ(farhad->Await<net::PrivateMessage>(Action::SendPrivateMessage).senderId, "Shirin");
  write(*farhad, "Shirin", "b");
  write(*khosrow, "Shirin", "c");
  EXPECT_THAT(history(*shirin, "Farhad"), ElementsAre("Shirin: a", "Farhad: b"));
  EXPECT_THAT(history(*khosrow, "Farhad"), ElementsAre());
  const auto partners = shirin->Ask<net::PrivateMessageReceiverResponse>(Action::PrivateMessageReceivers,
                                                                         net::PrivateMessageReceiverRequest());
  // The latest partner comes first: Khosrow wrote after Farhad. The letter to gone left no partner
  // behind.
  EXPECT_THAT(*partners.receiversClientId, ElementsAre("Khosrow", "Farhad"));

  shirin->Send(Action::UpdatePrivateMessage, net::UpdatePrivateMessageRequest{"Farhad", first.messageId, "A"});
  EXPECT_EQ(farhad->Await<net::PrivateMessage>(Action::UpdatePrivateMessage).message, "A");
  shirin->Send(Action::RemovePrivateMessage, net::RemovePrivateMessageRequest{"Farhad", first.messageId});
  // The notice is written from Farhad's side, so the receiver named to him is Shirin, the other
  // one in the talk.
  EXPECT_EQ(farhad->Await<net::RemovePrivateMessageResponse>(Action::RemovePrivateMessage).receiverId, "Shirin");
  EXPECT_THAT(history(*farhad, "Shirin"), ElementsAre("Farhad: b"));
}

TEST_F(ChatTest, AFriendsNoticeSaysHowTheMessageBegins) {
  Player shirin(*services, "one"), farhad(*services, "two");
  shirin.Upload({{"coin", "1"}}, {{"name", "Shirin"}});
  shirin.Befriend(farhad);
  const auto peer = Enter(shirin.id);
  const std::string general = "پیام جدید از طرف Shirin";
  const auto notice = [&](const std::string& text, const net::TextMap& properties = {}) {
    peer->Ask<net::PrivateMessage>(
        Action::SendPrivateMessage,
        net::PrivateMessage{.receiverId = farhad.id, .message = text, .properties = properties, .ttl = 60});
    // This request brings only a general text. The server puts the sender's name and the latest
    // message in its place where it can.
    shirin.Post("notif/", {{"friend_id", farhad.id}, {"type", "normal"}, {"title", "پیام جدید"}, {"msg", general}});
    return services->Shared()
        .database.First("SELECT body FROM notifications WHERE player = ? ORDER BY id DESC", {farhad.id})["body"]
        .As<std::string>();
  };
  EXPECT_EQ(notice("نیم ساعت دیگه\nمیای؟"), "Shirin: نیم ساعت دیگه میای؟");
  // Of 91 letters 90 are kept, and the ellipsis stands for the last one.
  EXPECT_EQ(notice(std::string(91, 'x')), "Shirin: " + std::string(90, 'x') + "…");
  // A sticker's message has no words of the player to show, so the general text remains.
  EXPECT_EQ(notice("Sticker", {{{"sticker_pack_id", "2"}}}), general);
}

TEST_F(ChatTest, ResidentsSayWhyTheyDontComeToATalkRoom) {
  options.isLivedIn = true;
  Restart();
  Player sara(*services, "one");
  sara.Upload({{"lan", "en"}}, {});
  Database& database = services->Shared().database;
  const std::string resident = database.First("SELECT player FROM residents")["player"].As<std::string>();
  for (const char* map : {"RoroDiz", "OwnHokm"}) {
    const Json call = Json::Record{{"map", map}, {"room_id", "1"}};
    sara.Post("notif/", {{"friend_id", resident}, {"type", "game"}, {"notif_data", call.Write()}});
  }
  const auto answers = database.Query("SELECT body FROM notifications WHERE player = ?", {sara.id});
  ASSERT_FALSE(answers.empty());
  EXPECT_THAT(answers[0]["body"].As<std::string>(), testing::HasSubstr("only talk in the Veloria café"));
}

TEST_F(ChatTest, AnAnswerInTheLobbyWaitsForWhoeverIsAway) {
  const auto shirin = Enter("Shirin");
  // Farhad has to have been here once: a letter to a name that never entered isn't delivered, as
  // with `gone` above.
  Enter("Farhad").reset();
  const auto answer = [&](const std::string& text, const char* window) {
    const net::PrivateMessage message{
        .receiverId = "Farhad", .message = text, .properties = {{{"channelName", window}}}, .ttl = 60};
    return shirin->Ask<net::PrivateMessage>(Action::SendPrivateMessage, message);
  };
  const auto removed = answer("a", "Global");
  // This message belongs to the private chat; Farhad's game asks for those itself, so the server doesn't send it.
  answer("b", "Farhad");
  answer("c", "Global");
  shirin->Send(Action::RemovePrivateMessage, net::RemovePrivateMessageRequest{"Farhad", removed.messageId});
  // Waits until the removal is done, since Farhad's arrival right after it could otherwise
  // overtake it.
  shirin->Await<net::RemovePrivateMessageResponse>(Action::RemovePrivateMessage);
  // The first letter to arrive is `c`: `a` was removed, and `b` is left to the private chat. This
  // link closes with the statement, so the next one is new.
  EXPECT_EQ(Enter("Farhad")->Await<net::PrivateMessage>(Action::SendPrivateMessage).message, "c");
  const auto farhad = Enter("Farhad");
  answer("d", "Global");
  EXPECT_EQ(farhad->Await<net::PrivateMessage>(Action::SendPrivateMessage).message, "d") << "each comes once";
}

TEST_F(ChatTest, BrokenLettersCloseNobodysChat) {
  // The byte 0xFF occurs nowhere in valid UTF-8.
  const std::string broken = "\xff";
  Enter("Farhad")->Ask<net::ChannelMessage>(
      Action::PublishMessage,
      net::ChannelMessage{
          .channelName = "garden", .message = "salam", .properties = {{{"NickName", broken}}}, .ttl = 5});
  EXPECT_THAT(Subscribe(*Enter("Shirin"), {"garden"}, 10), ElementsAre("garden: salam"));

  // Puts a broken message into the database, as earlier versions of the server did. It must not keep the others from
  // being read.
  Core& core = services->Shared();
  // The update has no condition, so it reaches all chat messages. It writes the JSON as raw text,
  // which is how the bad byte gets past the server's own handling of messages.
  core.database.Transaction(
      [&] { core.database.Query("UPDATE chat_messages SET properties = ?", {R"({"NickName":")" + broken + R"("})"}); });
  EXPECT_THAT(Subscribe(*Enter("Khosrow"), {"garden"}, 10), ElementsAre("garden: salam"));
}

TEST_F(ChatTest, AMessageThatComesAgainIsTakenOnce) {
  const auto farhad = Enter("Farhad");
  // The key names one sending: a device that repeats a message over a new link sends the same key,
  // and the server answers with the id of the first.
  const auto key = [](const char* text) { return net::TextMap{{{net::repeatKey, text}}}; };
  const auto say = [&](Peer& peer) {
    const auto word = peer.Ask<net::ChannelMessage>(
        Action::PublishMessage,
        net::ChannelMessage{.channelName = "garden", .message = "salam", .properties = key("1"), .ttl = 5});
    const auto letter = peer.Ask<net::PrivateMessage>(
        Action::SendPrivateMessage,
        net::PrivateMessage{.receiverId = "Farhad", .message = "hush", .properties = key("2"), .ttl = 5});
    return std::pair(word.messageId, letter.messageId);
  };
  const auto first = say(*Enter("Shirin"));
  EXPECT_EQ(say(*Enter("Shirin")), first) << "over a new link";
  EXPECT_NE(say(*farhad).first, first.first) << "others have keys of their own";
  // `salam` was published three times, but Shirin's second came with her old key. One of hers and
  // one of Farhad's remain.
  EXPECT_THAT(Subscribe(*farhad, {"garden"}, 10), ElementsAre("garden: salam", "garden: salam"));
  const auto letters = farhad->Ask<net::PrivateMessageHistoryResponse>(Action::PrivateMessageHistory,
                                                                       net::PrivateMessageHistoryRequest{"Shirin", 10});
  EXPECT_EQ(letters.messages->size(), 1u);
}

TEST_F(ChatTest, NobodyMakesTheOthersWait) {
  const auto shirin = Enter("Shirin"), farhad = Enter("Farhad");
  const auto reply = shirin->Ask<net::SubscribeResponse>(
      Action::SubscribeTextChannel, net::ChatSubscribeRequest{std::vector<std::string>(5000, "garden"), 10});
  // Asking 5000 times for the same channel counts as once, and the reply names it once.
  EXPECT_THAT(*reply.channelNamesSubscribed, ElementsAre("garden"));
  std::vector<std::string> many;
  for (int i = 0; i < 1000; ++i) many.push_back(std::to_string(i));
  farhad->Send(Action::SubscribeTextChannel, net::ChatSubscribeRequest{many, 10});
  // The garden, where Shirin listens, is one of the 51, which leaves room for 50 of Farhad's
  // thousand.
  EXPECT_LE(farhad->Ask<net::CountSubscribersResponse>(Action::CountChannelSubscribers, net::CountSubscribersRequest{})
                .channelsCount,
            51);
  farhad->Send(Action::PublishMessage,
               net::ChannelMessage{.channelName = "garden", .message = std::string(40'000, 'x'), .ttl = 5});
  // The text of 40,000 letters gets no echo, so the first reply to arrive belongs to this one.
  EXPECT_EQ(Say(*farhad, "garden", "salam").message, "salam");
  EXPECT_THAT(Subscribe(*shirin, {"garden"}, 10), ElementsAre("garden: salam"));

  // The server sends only the latest part of a long chat history, because a player with a weak connection couldn't
  // receive all of it.
  for (int i = 0; i < 6; ++i) Say(*farhad, "tower", std::string(12'000, 'x'));
  // Four of the six come, 48,000 letters of 72,000; asking for 500 messages doesn't lift that
  // limit.
  EXPECT_EQ(Subscribe(*shirin, {"tower"}, 500).size(), 4u);

  const auto last = Say(*farhad, "garden", "last words");
  // The loop uses up Farhad's allowance for words directly, until CountAction says no. The message
  // to be edited had to be said before that. The edit counts as words too and is therefore
  // refused.
  Core& core = services->Shared();
  while (core.allowances.CountAction(limits::words, "Farhad", core.Now())) continue;
  farhad->Send(Action::UpdateChannelMessage, net::UpdateChannelMessageRequest{last.messageId, "garden", "and more"});
  // Makes sure that the edit has been handled before the history is read.
  farhad->Ask<net::CountSubscribersResponse>(Action::CountChannelSubscribers, net::CountSubscribersRequest{});
  EXPECT_THAT(Subscribe(*shirin, {"garden"}, 10), ElementsAre("garden: salam", "garden: last words"));
}

}  // namespace
