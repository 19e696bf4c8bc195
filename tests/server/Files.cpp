/*
 * Tests the file storage and the notifications by sending requests to running services, as a
 * player's device would. Register gives a client its token, Upload sends a file, Result unpacks
 * the answer, and Kept looks at the disk itself, so that a test can compare what the server says
 * with what it stores. Time is moved by setting an offset, and Restart brings up new services over
 * the same data, after which the tests make new clients. A client has to be registered before it
 * uploads.
 */
#include <sys/resource.h>

#include <csignal>

#include "models/json/Packing.h"
#include "models/room/RoomMetaData.h"
#include "tests/server/Fixture.h"
#include "tests/server/Peer.h"

namespace veloria::server {

class FilesTest : public ServicesTest {
 protected:
  // Signs a device in to the game, and then registers it with the server's file storage.
  std::string Register(Client& client, const std::string& device) {
    // The order matters: signing in yields the player's id, the product token admits the
    // registration request, and the token in its answer then replaces the product token for all
    // that follows.
    const std::string player = Api().SignIn(device);
    client.token = services->Shared().configuration.ProductToken();
    const Json request = Json::Record{{"client_id", player}, {"device_id", device}, {"expired_at", 365}};
    client.token = Result(client.Send("POST", "/v1/client/register", request.Write())).As<std::string>();
    return player;
  }

  // A status other than 200 marks the test as failed but doesn't stop it, so the body is still
  // parsed and is shown with the failure.
  static Json Result(const Client::Answer& answer) {
    EXPECT_EQ(answer.status, 200) << answer.body;
    return Json(Json::Parse(answer.body)["data"]["result"]);
  }

  // Builds the form by hand: a JSON part that describes the file, then the raw bytes. The bucket
  // and duration are pasted in without escaping, so they must not contain quotes. The ttl of 86400
  // seconds is one day.
  static Client::Answer Upload(Client& client, const std::string& bytes, const std::string& duration = "4",
                               const std::string& bucket = "voice-messages") {
    client.extraHeads = "Content-Type: multipart/form-data; boundary=\"edge\"\r\n";
    return client.Send(
        "POST", "/v1/client/object/new",
        "--edge\r\nContent-Disposition: form-data; name=\"requestBody\"\r\n\r\n"
        R"({"bucket_name":")" +
            bucket + R"(","ttl":86400,"properties":{"duration":")" + duration +
            "\"}}"
            "\r\n--edge\r\nContent-Disposition: form-data; name=\"filePayload\"; filename=\"filePayload.dat\""
            "\r\nContent-Type: application/octet-stream\r\n\r\n" +
            bytes + "\r\n--edge--\r\n");
  }

  // The number of files that the server has stored on its disk.
  std::ptrdiff_t Kept() const {
    // The search goes into subfolders, since files lie in a folder for each player, and folders
    // themselves aren't counted. The iterator throws if the files folder doesn't exist.
    const std::filesystem::recursive_directory_iterator files(options.data / "files");
    return std::ranges::count_if(files, [](const auto& entry) { return entry.is_regular_file(); });
  }
};

TEST_F(FilesTest, AVoiceMessageIsFetchedBySomebodyElseUntilItExpires) {
  Client speaker(services->Address("files"));
  const std::string player = Register(speaker, "device");
  // The length is given because the text starts with a zero byte. Twelve takes in the eleven
  // characters written and the zero that ends the literal. The bytes come close to the form's
  // boundary, --edge, without matching it, so a parser that cuts too early would lose some.
  const std::string bytes("\0\r\n--edg\xff\r\n", 12);
  const Json stored = Result(Upload(speaker, bytes));
  EXPECT_EQ(stored["properties"]["duration"], Json("4"));
  EXPECT_EQ(stored["uploader_client"], Json(player));
  const std::string id = stored["obj_id"].As<std::string>();

  Client listener(services->Address("files"));
  Register(listener, "other device");
  const std::string get = "/v1/client/object/get?id=" + id + "&bucketName=voice-messages&ttl=60";
  const std::string url = Result(listener.Send("GET", get))["url"].As<std::string>();
  const std::string target = url.substr(url.find("/object/"));
  // With no token left, only the signature in the address can admit the request. The next request
  // shows that a made-up signature is refused even if its end is far away.
  listener.token = "";
  EXPECT_EQ(listener.Send("GET", target).body, bytes);
  EXPECT_EQ(listener.Send("GET", "/object/" + id + "?end=99999999999&signature=x").status, 403);

  // Two minutes outlast the ticket's 60 seconds but not the file's day, so the old address fails
  // while a new request for one succeeds. The 25 hours further down are 90000 seconds, past the
  // file's 86400.
  options.clockOffset = std::chrono::minutes(2);
  Restart();
  Client later(services->Address("files"));
  EXPECT_EQ(later.Send("GET", target).status, 403) << "the ticket has ended";
  Register(later, "device");
  EXPECT_EQ(later.Send("GET", get).status, 200);
  options.clockOffset = std::chrono::hours(25);
  Restart();
  Client muchLater(services->Address("files"));
  Register(muchLater, "device");
  EXPECT_EQ(muchLater.Send("GET", get).status, 404) << "the file has expired";

  Upload(muchLater, "another");
  // One file, not two: the expired one has gone from the disk as well.
  EXPECT_EQ(Kept(), 1);
  Client api = Api();
  // The same device signs in as the same player, so deleting this account takes the uploaded file
  // with it.
  api.SignIn("device");
  api.Send("DELETE", "delete_account/");
  EXPECT_EQ(Kept(), 0);
}

TEST_F(FilesTest, WhatDoesntFitOnTheDiskLeavesNothingThere) {
  Client speaker(services->Address("files"));
  const std::string player = Register(speaker, "device");
  // Writing past the size limit raises this signal, which by default ends the process. Once it is
  // ignored, the write fails with an error that the server can answer.
  std::signal(SIGXFSZ, SIG_IGN);
  rlimit before{};
  getrlimit(RLIMIT_FSIZE, &before);
  // Only the soft limit is lowered, because a process without privileges can't raise its hard
  // limit again. At 1,900,000 bytes, the upload of 2,000,000 breaks off partway.
  const rlimit tight{.rlim_cur = 1'900'000, .rlim_max = before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &tight);
  const int status = Upload(speaker, std::string(2'000'000, 'x')).status;
  // The limit holds for the whole process, so it is lifted before the checks, which may write
  // output of their own.
  setrlimit(RLIMIT_FSIZE, &before);
  EXPECT_EQ(status, 500);
  EXPECT_EQ(Kept(), 0);

  EXPECT_EQ(Upload(speaker, "x").status, 200);
  // The stream is a temporary, so the file is written and closed before the restart. Of the two
  // files then on the disk, only the uploaded one may remain.
  std::ofstream(options.data / "files" / player / "left by a program that was killed") << "x";
  Restart();
  EXPECT_EQ(Kept(), 1);
}

TEST_F(FilesTest, FilesWaitForTheirStoreWhenItIsGoneForAWhile) {
  Client speaker(services->Address("files"));
  Register(speaker, "device");
  EXPECT_EQ(Upload(speaker, "x").status, 200);
  // The services are shut down before their database is moved, so that they don't hold it open.
  services.reset();
  const std::filesystem::path store = options.data / "services.db", kept = options.data / "kept.db";
  std::filesystem::rename(store, kept);
  Restart();
  // The services run and are used without the old database. Files that it alone knows must not be
  // cleared away as strays in the meantime.
  Api().SignIn("device");
  Restart();
  services.reset();
  // If a new database has been made under the old name, rename replaces it.
  std::filesystem::rename(kept, store);
  Restart();
  EXPECT_EQ(Kept(), 1);
}

TEST_F(FilesTest, OnePlayersFilesTakeSoMuchAndNoMore) {
  Client greedy(services->Address("files")), modest(services->Address("files"));
  Register(greedy, "device");
  Register(modest, "other device");
  // The file is one byte long, so it is the 3000 characters of its properties that are too much.
  EXPECT_EQ(Upload(greedy, "x", std::string(3000, '4')).status, 413);
  const std::string longest(2'000'000, 'x');
  const auto upload = [&](const char* bucket) { return Upload(greedy, longest, "4", bucket); };
  const auto isKept = [&](const std::string& id) {
    return greedy.Send("GET", "/v1/client/object/info?id=" + id).status == 200;
  };
  const std::string reported = Result(upload("voice-objects"))["obj_id"].As<std::string>();
  std::vector<std::string> spoken;
  for (int i = 0; i < 12; ++i) spoken.push_back(Result(upload("voice-messages"))["obj_id"].As<std::string>());
  // Twelve were sent and nine remain, so the first three, 0 to 2, made place. The file in the
  // other bucket is older than all of them and still stays.
  EXPECT_EQ(std::ranges::count_if(spoken, isKept), 9);
  EXPECT_FALSE(isKept(spoken[2])) << "the oldest make place";
  EXPECT_TRUE(isKept(reported));

  // The bound of 100 ends the loop if the server never refuses. Here uploads are turned down
  // instead of pushing out older files: nine more and the reported one make ten, or 20,000,000
  // bytes.
  int stored = 0;
  while (stored < 100 && upload("voice-objects").status == 200) ++stored;
  EXPECT_EQ(stored, 9);
  // Another player can still upload, so the limit is counted for each player.
  EXPECT_EQ(Upload(modest, "x").status, 200);
}

TEST_F(FilesTest, PlayersFindTheirOwnFilesOnly) {
  Client client(services->Address("files"));
  Register(client, "device");
  Result(Upload(client, "one"));
  Result(Upload(client, "two"));
  const auto count = [](Client& asking, const char* duration, int skip) {
    const Json wanted = Json::Record{{"bucket_name", "voice-messages"},
                                     {"properties", Json::Record{{"duration", duration}}},
                                     {"skip", skip},
                                     {"limit", 10}};
    return Result(asking.Send("POST", "/v1/client/object/find", wanted.Write())).Size();
  };
  EXPECT_EQ(count(client, "4", 0), 2u);
  // Skipping one of the two matches leaves one, so skip applies to the matches found.
  EXPECT_EQ(count(client, "4", 1), 1u);
  EXPECT_EQ(count(client, "5", 0), 0u);
  Client other(services->Address("files"));
  Register(other, "other device");
  EXPECT_EQ(count(other, "4", 0), 0u);
}

TEST_F(FilesTest, BadUploadsAndRegistrationsAreRefused) {
  Client client(services->Address("files"));
  const std::string player = Register(client, "device");
  EXPECT_EQ(Upload(client, std::string(2 * 1024 * 1024, 'x')).status, 413);
  // One byte less than 2 MiB is accepted although the form adds more around it, so the limit is on
  // the file and not on the whole request.
  EXPECT_EQ(Upload(client, std::string(2 * 1024 * 1024 - 1, 'x')).status, 200);
  EXPECT_EQ(client.Send("POST", "/v1/client/object/new", "no parts").status, 400);

  // The product token is the right one for registering, so the refusal below comes from claiming a
  // player with a device that isn't theirs.
  client.token = services->Shared().configuration.ProductToken();
  const Json claim = Json::Record{{"client_id", player}, {"device_id", "a stranger's"}, {"expired_at", 365}};
  EXPECT_EQ(client.Send("POST", "/v1/client/register", claim.Write()).status, 403);
}

TEST_F(FilesTest, ANotificationReachesItsReceiverOnce) {
  Client device(services->Address("push"));
  const std::string receiver = Register(device, "device");
  Client friendly = Api();
  const std::string sender = friendly.SignIn("other device");
  const auto notify = [&](const char* text) {
    // The notif_data field is JSON inside a text. Its entries come out in the notification's
    // properties, beside the type and the sender.
    const Json fields = Json::Record{{"friend_id", receiver},
                                     {"title", "پیام جدید"},
                                     {"msg", text},
                                     {"type", "invite"},
                                     {"notif_data", R"({"map":"Sahand","room_id":"7","msg_type":""})"}};
    EXPECT_EQ(friendly.Send("POST", "notif/", fields.Write()).status, 200);
  };
  notify("one");
  notify("two");

  const Json waiting = Result(device.Send("GET", "/v1/client/notifications"));
  // Stops the test here if the number is wrong, because the lines below index into the list.
  ASSERT_EQ(waiting.Size(), 2u);
  EXPECT_EQ(waiting[0]["notification_obj"]["body"], Json("one"));
  EXPECT_EQ(waiting[0]["properties"]["map"], Json("Sahand"));
  EXPECT_EQ(waiting[0]["properties"]["type"], Json("invite"));
  EXPECT_EQ(waiting[0]["properties"]["sender_id"], Json(sender));
  const std::string last = waiting[1]["_id"].As<std::string>();
  notify("three");
  // Asking for what comes after the last id seen leaves out the first two, which is how a device
  // gets each notification once.
  const Json next = Result(device.Send("GET", "/v1/client/notifications?after=" + last));
  ASSERT_EQ(next.Size(), 1u);
  EXPECT_EQ(next[0]["notification_obj"]["body"], Json("three"));
}

TEST_F(FilesTest, AFriendsCallWaitsAsLongAsTheirRoom) {
  // Held by pointers so that the device can be replaced, and the host dropped, in the middle of
  // the test.
  auto device = std::make_unique<Client>(services->Address("push"));
  const std::string receiver = Register(*device, "device");
  Client friendly = Api();
  const std::string sender = friendly.SignIn("other device");
  auto host = std::make_unique<Peer>(*services, "realtime", sender);
  using Action = Peer::Action;
  const auto call = [&](const char* type, const std::string& room) {
    const Json fields = Json::Record{{"friend_id", receiver},
                                     {"type", type},
                                     {"title", "t"},
                                     {"msg", type},
                                     {"notif_data", Json(Json::Record{{"room_id", room}}).Write()}};
    EXPECT_EQ(friendly.Send("POST", "notif/", fields.Write()).status, 200);
  };
  const auto open = [&](const char* type) {
    const std::string meta = models::Serialize(models::RoomMetaData{.startRoomManually = true, .playersCount = 4});
    const net::RoomOption option{.properties = {{{"room_meta_data", meta}}}};
    // The answer must carry an id, since it is read without a test.
    return *host->Ask<net::CreateRoomResponsePacket>(Action::CreateRoom, net::CreateRoomRequestPacket{type, option}).id;
  };
  const auto waiting = [&] { return Result(device->Send("GET", "/v1/client/notifications")).Size(); };
  call("normal", "");
  call("game", open("FourPlayerStandardRoom"));
  // Neither call has lapsed after ten hours: the normal one names no room, and the other one's
  // table is still there.
  SetClock(std::chrono::hours(10));
  EXPECT_EQ(waiting(), 2u) << "it is their own table, which waits for them";
  const std::string talk = open("ZoruZadaRoom");
  EXPECT_EQ(waiting(), 1u) << "the host has gone over to another room";
  call("game", talk);
  // The offset goes into the options as well, so that the restarted services go on from eleven
  // hours.
  options.clockOffset = std::chrono::hours(11);
  SetClock(options.clockOffset);
  EXPECT_EQ(waiting(), 2u);
  host.reset();
  Restart();
  const std::string token = device->token;
  device = std::make_unique<Client>(services->Address("push"));
  // The old token is carried over without registering again, so it has to be valid after the
  // restart too.
  device->token = token;
  EXPECT_EQ(waiting(), 2u) << "their room has outlived the services";
}

}  // namespace veloria::server
