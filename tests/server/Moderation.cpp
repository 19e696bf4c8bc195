/*
 * Runs the server's services and checks how order is kept among players: pins and polls, reports,
 * bans, mutes, blocks, deleted accounts, closed chats and announced tables. Player objects send
 * web requests, Peer objects hold live connections to the chat or the tables, and some tests reach
 * into the shared core directly. To show that a message was held back, a test sends another one
 * after it and checks that this later one is the first to arrive. That works only if the reader
 * has subscribed before anything is written.
 */
#include "models/backend/ChatPayloads.h"
#include "models/json/Packing.h"
#include "models/room/RoomMetaData.h"
#include "server/api/OwnersOrders.h"
#include "server/chat/Closing.h"
#include "server/chat/Messages.h"
#include "server/core/Refusal.h"
#include "server/players/Players.h"
#include "tests/server/Peer.h"
#include "tests/server/Player.h"

namespace veloria::server {

using Action = Peer::Action;

TEST_F(ServicesTest, ModeratorsPinAndEverybodyVotesOnce) {
  // The first Player only registers the account. The second one, made with the same word, comes
  // back to that account after it has been appointed.
  Appoint(Player(*services, "one").id);
  Player moderator(*services, "one");
  Player farhad(*services, "two");
  const auto pin = [](Player& player, const std::string& action, const std::string& type, const std::string& payload) {
    return player.Put("pin/", {{"action", action}, {"type", type}, {"payload", payload}, {"message", "m"}});
  };
  const auto vote = [](Player& player, const std::string& action, const std::string& choice) {
    return player.Put("pin_sub_action/", {{"action", action}, {"type", "4"}, {"vote", choice}});
  };
  // Type 0 stands for all types: here it asks for every pin, and at the end it removes both at
  // once.
  EXPECT_EQ(pin(farhad, "get", "0", "").Data(), "Not Found");
  EXPECT_EQ(pin(farhad, "pin", "1", "text").status, 403);
  EXPECT_EQ(vote(farhad, "vote", "yes").status, 404) << "no poll";
  pin(moderator, "pin", "1", "first");
  pin(moderator, "pin", "1", "second");
  // A poll is a pin of type 4, the type that the vote helper names in its requests.
  pin(moderator, "vote", "4", "question");
  const Json pins = Json::Parse(pin(farhad, "get", "0", "").Data());
  // Three pins were made but two remain, because "second" took the place of "first", which had the
  // same type.
  ASSERT_EQ(pins.Size(), 2u) << "one of each type";
  EXPECT_EQ(pins[0], Json(Json::Record{{"type", 1}, {"payload", "second"}, {"message", "m"}, {"state", 1}}));

  EXPECT_EQ(vote(farhad, "vote", "yes").Data(), "vote_ok");
  // The second vote is turned down and changes nothing, so the result below is still one yes and
  // no no.
  EXPECT_EQ(vote(farhad, "vote", "no").Data(), "voted_before");
  EXPECT_EQ(vote(farhad, "vote_result", "").Data(), R"({"client_vote":"yes","yes":1,"no":0})");
  // The counts are the same for everybody, but client_vote is the asker's own choice, and the
  // moderator hasn't voted.
  EXPECT_EQ(vote(moderator, "vote_result", "").Data(), R"({"client_vote":"None","yes":1,"no":0})");
  // A new question drops the old votes, both the counts and the memory of who has voted.
  pin(moderator, "vote", "4", "next question");
  EXPECT_EQ(vote(farhad, "vote_result", "").Data(), R"({"client_vote":"None","yes":0,"no":0})");
  EXPECT_EQ(pin(moderator, "unpin", "0", "").status, 200);
  EXPECT_EQ(pin(farhad, "get", "0", "").status, 404);
}

TEST_F(ServicesTest, EverybodysReportCountsOnceForEachSubject) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  Player bahar(*services, "three");
  const auto report = [&](Player& reporter, const std::string& subject, const std::string& note) {
    return reporter.Post("report/", {{"action", subject}, {"client_reported", farhad.id}, {"msg", "m"}, {"note", note}})
        .status;
  };
  // Repeated reports are answered with 200 like the first, even if the note differs, but they
  // don't add to the count.
  for (const char* note : {"rude", "rude", "very rude"}) EXPECT_EQ(report(shirin, "profile", note), 200);
  EXPECT_EQ(report(shirin, "chat", "rude"), 200);
  EXPECT_EQ(report(shirin, "made up", "rude"), 400);
  EXPECT_EQ(report(bahar, "profile", "rude"), 200);
  // Shirin's profile reports count as 1, her chat report as 1 and Bahar's profile report as 1,
  // which makes 3. The made up subject was refused and adds nothing.
  EXPECT_EQ(bahar.Read("profile/?client_id=" + farhad.id)["report"], Json(3));
  EXPECT_EQ(shirin.Post("report/", {{"action", "rate"}, {"client_reported", "ADMIN"}, {"msg", "help"}}).status, 200);
}

TEST_F(ServicesTest, WhoeverComesBackAfterABanWaitsBeforeAnybodyReadsThem) {
  options.ofOwner = options.data / "owner";
  // The owner's path is set in the options first, and the restart makes the services begin with
  // it.
  Restart();
  Client owner(services->Address("config"));
  // Writes the request by hand, with the player's id as the whole body. The extra heads are read
  // at each call, so the same helper asks without the key first and with it afterwards.
  const auto order = [&](const std::string& name, const std::string& player = "") {
    return owner.SendRaw("POST /owner/" + name + " HTTP/1.1\r\nHost: 127.0.0.1\r\n" + owner.extraHeads +
                         "Content-Length: " + std::to_string(player.size()) + "\r\n\r\n" + player);
  };
  EXPECT_EQ(order("reports").status, 403) << "anybody can ask";
  owner.extraHeads = "X-Owner: " + OwnersKey(services->Shared().secrets) + "\r\n";

  Player shirin(*services, "one"), farhad(*services, "two");
  EXPECT_EQ(order("moderator", "nobody").status, 404);
  EXPECT_EQ(order("moderator", shirin.id).status, 200);
  Peer reader(*services, "chat", shirin.id);
  // Ask waits for the answer, so the reader is surely subscribed before the first message is
  // written.
  reader.Ask<net::SubscribeResponse>(Action::SubscribeTextChannel, net::ChatSubscribeRequest{{{"Global"}}, 0});
  const auto write = [](Peer& peer, const std::string& text) {
    peer.Send(Action::PublishMessage, net::ChannelMessage{.channelName = "Global", .message = text, .ttl = 5});
  };
  const auto heard = [&] { return reader.Await<net::ChannelMessage>(Action::PublishMessage).message; };
  SetClock(std::chrono::minutes(61));
  Peer rude(*services, "chat", farhad.id);
  write(rude, "foul");
  EXPECT_EQ(heard(), "foul");
  shirin.Post("report_new/", {{"action", "chat"}, {"client_reported", farhad.id}, {"msg", "foul"}, {"note", ""}});
  // The part [^\n]* can't cross the end of a line, so the report has to stand directly below the
  // line with farhad's id.
  EXPECT_THAT(order("reports").body, testing::ContainsRegex(farhad.id + "[^\n]*\n  chat: foul  .this stands in"));
  shirin.Post("report/", {{"action", "profile"}, {"client_reported", farhad.id}, {"msg", "never\x1b[2J said"}});
  // The escape byte, which would begin a control sequence in a terminal, has become a space. The
  // line ends right after the text, without the remark that the chat report got, since farhad
  // never wrote these words.
  EXPECT_THAT(order("reports").body, testing::HasSubstr("profile: never [2J said\n"));
  EXPECT_THAT(shirin.Get("getMessages/").Data(), testing::HasSubstr(farhad.id)) << "she keeps order";

  EXPECT_EQ(order("ban", farhad.id).status, 200);
  // The ban also takes back what farhad has already written, and readers who are connected are
  // told so.
  reader.Await<net::RemoveChannelMessageResponse>(Action::RemoveChannelMessage);
  EXPECT_EQ(farhad.Put("login/", {}).status, 403);
  // Another word makes another account, which stands for the banned player coming back under a new
  // id.
  const Player again(*services, "three");
  Peer back(*services, "chat", again.id);
  write(back, "foul again");
  // The answer to this request comes after the message sent before it on the same connection has
  // been dealt with. Without this wait, "quiet here" could overtake "foul again" and the check
  // would prove nothing.
  back.Ask<net::SubscribeResponse>(Action::SubscribeTextChannel, net::ChatSubscribeRequest{{{"Global"}}, 0});
  write(reader, "quiet here");
  EXPECT_EQ(heard(), "quiet here");
  // The new account came when the clock stood at 61 minutes. At 122 it is 61 minutes old, and its
  // words are heard.
  SetClock(std::chrono::minutes(122));
  write(back, "sorry");
  EXPECT_EQ(heard(), "sorry");
  EXPECT_EQ(order("unban", farhad.id).status, 200);
  EXPECT_EQ(farhad.Put("login/", {}).status, 200);
}

TEST_F(ServicesTest, AMutedPlayerKeepsTheAccount) {
  Appoint(Player(*services, "one").id);
  Player moderator(*services, "one");
  Player farhad(*services, "two");
  // The reason chooses the kind of sentence, and the duration is in days.
  const auto sentence = [&](const std::string& reason, const std::string& days = "3") {
    return moderator.Put("ban_account/", {{"reason", reason}, {"duration", days}, {"client_id", farhad.id}}).status;
  };
  EXPECT_EQ(sentence("mute_chat"), 200);
  EXPECT_EQ(farhad.Put("login/", {}).status, 200);
  Peer muted(*services, "chat", farhad.id), reader(*services, "chat", moderator.id);
  reader.Ask<net::SubscribeResponse>(Action::SubscribeTextChannel, net::ChatSubscribeRequest{{{"Global"}}, 0});
  muted.Send(Action::PublishMessage, net::ChannelMessage{.channelName = "Global", .message = "unheard", .ttl = 5});
  // Waits until the server has dealt with the muted player's message, so that it would reach the
  // reader before "heard" if it were let through.
  muted.Ask<net::SubscribeResponse>(Action::SubscribeTextChannel, net::ChatSubscribeRequest{{{"Global"}}, 0});
  reader.Send(Action::PublishMessage, net::ChannelMessage{.channelName = "Global", .message = "heard", .ttl = 5});
  EXPECT_EQ(reader.Await<net::ChannelMessage>(Action::PublishMessage).message, "heard");

  // A player who is banned from the chat can still send gifts, but not with words of their own. The gift arrives with a
  // standard text.
  farhad.Upload({{"coin", "1"}}, {{"name", "Farhad"}, {"boarder", "30"}});
  const auto give = [&](const std::string& note) {
    return farhad
        .Post("send_donate_gift/", {{"client_id", moderator.id},
                                    {"amount", "5"},
                                    {"donation_type", "1"},
                                    {"type", "profile"},
                                    {"message", note}})
        .status;
  };
  EXPECT_EQ(give("unheard"), 403);
  EXPECT_EQ(give(""), 200);
  // Birthday wishes and clan names are words of the player's own too, so the mute covers them.
  EXPECT_EQ(farhad.Post("send_birthday_message/", {{"client_id", moderator.id}, {"message", "unheard"}}).status, 403);
  EXPECT_EQ(farhad.Put("clans/", {{"action", "create"}, {"clan_name", "unheard"}, {"flag_index", "1"}}).status, 403);
  const Json::Record invitation = {
      {"friend_id", moderator.id}, {"type", "game"}, {"title", "unheard"}, {"msg", "unheard"}};
  // The invitation isn't refused, but the player's title and text are left out. The stored title
  // is a standard one with the name Farhad in it, and the body is standard too.
  EXPECT_EQ(farhad.Post("notif/", invitation).status, 200);
  // The highest id is the newest notice, which is the one just sent.
  const Json notice = services->Shared().database.First("SELECT * FROM notifications ORDER BY id DESC");
  EXPECT_EQ(notice["title"], Json("از طرف Farhad"));
  EXPECT_THAT(notice["body"].As<std::string>(), testing::HasSubstr("یه دست ورق"));
  EXPECT_EQ(sentence("ban"), 200);
  EXPECT_EQ(farhad.Put("login/", {}).status, 403);
  // The ban also reaches the chat connection that was opened before it.
  muted.Await<net::ErrorPacket>(Action::ConnectWithRemoteConfigError);
  EXPECT_EQ(sentence("mute_chat"), 200);
  EXPECT_EQ(farhad.Put("login/", {}).status, 403) << "a milder one lifts nothing";
  // A duration of 0 ends the sentence, even the ban, although the reason given here is the mute.
  EXPECT_EQ(sentence("mute_chat", "0"), 200);
  EXPECT_EQ(farhad.Put("login/", {}).status, 200);
}

TEST_F(ServicesTest, WhoMayNotWriteDoesntChangeOldWordsEither) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  Core& core = services->Shared();
  Messages messages(core);
  // The stored copy is kept because its messageId is needed to change the message later.
  const auto said = messages.Add(shirin.id, net::ChannelMessage{.channelName = "Global", .message = "a", .ttl = 5});
  const auto written = messages.Add(shirin.id, net::PrivateMessage{.receiverId = farhad.id, .message = "a", .ttl = 5});
  const auto changeInPublic = [&] {
    messages.Edit(shirin.id, net::UpdateChannelMessageRequest{said.messageId, "Global", "b"});
  };
  const auto changeInPrivate = [&] {
    messages.Edit(shirin.id, net::UpdatePrivateMessageRequest{farhad.id, written.messageId, "b"});
  };
  // A block closes only the private way between the two players, so the public message can still
  // be changed.
  farhad.Put("action_block/", {{"action", "block"}, {"client_id", shirin.id}});
  EXPECT_NO_THROW(changeInPublic());
  EXPECT_THROW(changeInPrivate(), Refusal);
  farhad.Put("action_block/", {{"action", "unblock"}, {"client_id", shirin.id}});
  EXPECT_NO_THROW(changeInPrivate());
  for (const char* const sentence : {"mute_chat", "ban"}) {
    // The end lies 60 past the core's own clock, so the sentence is still running when both
    // changes are tried.
    core.database.Transaction([&] { players::SetBan(core, shirin.id, {.type = sentence, .until = core.Now() + 60}); });
    EXPECT_THROW(changeInPublic(), Refusal) << sentence;
    EXPECT_THROW(changeInPrivate(), Refusal) << sentence;
  }
}

TEST_F(ServicesTest, WordsOfADeletedAccountAreGoneFromAnswers) {
  Player shirin(*services, "one"), farhad(*services, "two");
  Core& core = services->Shared();
  Messages messages(core);
  const auto said = messages.Add(shirin.id, net::ChannelMessage{.channelName = "Global", .message = "hush", .ttl = 5});
  // The reply names the message it answers but leaves the quoted text empty. The history fills in
  // "hush" from the original.
  messages.Add(farhad.id, net::ChannelMessage{.channelName = "Global",
                                              .message = "hey",
                                              .properties = {{{"r_messageId", *said.messageId}, {"r_msg", ""}}},
                                              .ttl = 5});
  EXPECT_EQ(messages.History("Global", 9).back().properties->at("r_msg"), "hush");
  core.database.Transaction([&] { players::Delete(core, shirin.id); });
  // The deleted player's own message is gone, and the reply remains with an empty quote, so the
  // words don't live on in somebody else's message.
  const auto left = messages.History("Global", 9);
  ASSERT_EQ(left.size(), 1u);
  EXPECT_EQ(left[0].properties->at("r_msg"), "");
}

TEST_F(ServicesTest, AClosedChatTakesOnlyModeratorsMessages) {
  Appoint(Player(*services, "one").id);
  Player moderator(*services, "one");
  Player farhad(*services, "two");
  const auto close = [](Player& player, const std::string& isClosed) {
    return player.Put("action_change_close_chat/", {{"chat_type", "public"}, {"is_closed", isClosed}}).status;
  };
  // Reads the mark the way an app gets it, from the game data of the sync request. That data is a
  // text which holds JSON itself, so it is parsed a second time.
  const auto isMarked = [&] {
    Client client = Api();
    client.token = services->Shared().configuration.ProductToken();
    const Json data = Json::Parse(Json::Parse(client.Send("GET", "sync/").Data())["game_data"].As<std::string>());
    for (const Json& record : data.Entries()) {
      if (record["name"] != Json("chat_configs")) continue;
      for (const Json& item : record["steps"][0]["win_conditions"].Entries()) {
        if (item["item"] == Json("is_closed")) return item["item_count"] == Json("1");
      }
    }
    // A missing mark is an error and not a false, or else a lost record would look like an open
    // chat.
    throw Error("no mark");
  };
  EXPECT_EQ(close(farhad, "1"), 403);
  // The refused request must not have changed the mark either.
  EXPECT_FALSE(isMarked());
  EXPECT_EQ(close(moderator, "1"), 200);
  EXPECT_TRUE(isMarked());

  Peer listener(*services, "chat", moderator.id), writer(*services, "chat", farhad.id);
  const auto write = [](Peer& peer, const std::string& channel, const std::string& text) {
    peer.Send(Action::PublishMessage, net::ChannelMessage{.channelName = channel, .message = text, .ttl = 5});
  };
  listener.Ask<net::SubscribeResponse>(Action::SubscribeTextChannel, net::ChatSubscribeRequest{{{"Global"}}, 0});
  write(writer, "Global", "hidden");
  write(writer, "level_tier1", "another chat");
  // The writer gets their message in the other chat back, which shows that the closing concerns
  // one chat and that the server is done with "hidden". Only then does the moderator write.
  EXPECT_EQ(writer.Await<net::ChannelMessage>(Action::PublishMessage).message, "another chat");
  write(listener, "Global", "open chat");
  EXPECT_EQ(listener.Await<net::ChannelMessage>(Action::PublishMessage).message, "open chat");
  EXPECT_EQ(close(moderator, "0"), 200);
  write(writer, "Global", "again");
  EXPECT_EQ(listener.Await<net::ChannelMessage>(Action::PublishMessage).message, "again");
}

TEST_F(ServicesTest, AnAnnouncedTableCanBeJoinedFromTheChat) {
  Player shirin(*services, "one");
  shirin.Upload({{"coin", "1"}}, {{"name", "Shirin"}, {"boarder", "30"}});
  Player farhad(*services, "two");
  Peer host(*services, "realtime", shirin.id), reader(*services, "chat", farhad.id);
  reader.Ask<net::SubscribeResponse>(Action::SubscribeTextChannel, net::ChatSubscribeRequest{{{"Global"}}, 0});
  std::string id;
  const auto open = [&](const models::RoomMetaData& meta) {
    const net::RoomOption option{.maxPlayer = 4,
                                 .properties = {{{"game_mode", "Paris"}, {"room_meta_data", models::Serialize(meta)}}}};
    const net::CreateRoomRequestPacket request{"DefaultRoom", option};
    // The helpers below use the id of the table opened last, so each call of open changes what
    // they announce.
    id = *host.Ask<net::CreateRoomResponsePacket>(Action::CreateRoom, request).id;
  };
  const auto announceIn = [&](Player& player, const char* channels) {
    return player.Post("notify_game/", {{"room_id", id}, {"channels", channels}, {"password", "1234"}}).status;
  };
  const auto announce = [&](Player& player) { return announceIn(player, R"(["Global"])"); };
  open({.roomFee = 5});
  EXPECT_EQ(announce(farhad), 404) << "the player doesn't sit there";
  EXPECT_EQ(announce(shirin), 200);
  const auto message = reader.Await<net::ChannelMessage>(Action::PublishMessage);
  EXPECT_EQ(message.senderId, shirin.id);
  EXPECT_EQ(message.properties->at("NickName"), "Shirin");
  EXPECT_EQ(message.properties->at("dozuriz_message_type"), "RoomId");
  // The details of the table travel as JSON text inside one property of the message.
  const auto payload =
      models::FromJson<models::DozuRizRoomPayload>(message.properties->at("dozuriz_message_payload")).value();
  EXPECT_EQ(payload.roomId, id);
  EXPECT_EQ(payload.gameMode, "Paris");
  EXPECT_EQ(payload.roomFee, 5);
  // The password is the one from the announcement, since the table's own data was given none.
  EXPECT_EQ(payload.password, "1234");
  // The level comes from the value 30 that was uploaded as boarder.
  EXPECT_EQ(payload.creatorPlayer->level, 30);
  const auto close = [&](bool isClosed) {
    services->Shared().database.Transaction([&] { chat::SetClosed(services->Shared(), "public", isClosed); });
  };
  close(true);
  EXPECT_EQ(announce(shirin), 403) << "nobody would read it";
  // One open chat in the list is enough for the announcement to be accepted.
  EXPECT_EQ(announceIn(shirin, R"(["Global", "level_tier1"])"), 200);
  close(false);
  int announced = 1;
  // Announces until the server has had enough. The bound inside ends the test if no refusal ever
  // comes.
  while (announce(shirin) == 200) {
    ASSERT_LE(++announced, 2 * limits::words.most) << "also when ten minutes end meanwhile";
  }
  open({.roomState = models::RoomState::Ended});
  // The allowance has just been used up, yet the answer is about the ended table.
  EXPECT_EQ(announce(shirin), 404) << "nobody would find anything there";
}

}  // namespace veloria::server
