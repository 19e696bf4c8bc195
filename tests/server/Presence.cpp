/*
 * Moves a time of its own forward and watches how a friend's presence, and the answer to an
 * invitation, follow from it. Asking for notifications is both how a player hears of an invitation
 * and how the server knows that their game is open. The test therefore makes the friend present or
 * absent by choosing when their device asks.
 */
#include <unistd.h>

#include "base/SharedTime.h"
#include "models/backend/Sentences.h"
#include "tests/server/Player.h"

namespace veloria::server {

// The time of the test, which must begin before the services do.
struct OwnTime {
  OwnTime() {
    // The process id keeps test programs that run side by side from sharing one time. The file's
    // name is removed right after joining, so nothing is left in /tmp.
    const std::string file = "/tmp/veloria-presence-" + std::to_string(getpid());
    SharedTime::Join(file);
    unlink(file.c_str());
  }
  ~OwnTime() { SharedTime::Leave(); }
};

// Base classes are built in the order in which they are listed and destroyed in reverse, so the
// time is joined before the services start and left after they end. Swapping the two would break
// this.
class PresenceTest : private OwnTime, public ServicesTest {
 protected:
  // Signs a player's device in to the notifications, and returns what it gets whenever it asks for them.
  std::function<Json()> Device(const Player& player, const char* device) {
    const auto push = std::make_shared<Client>(services->Address("push"));
    const auto result = [](const Client::Answer& answer) { return Json::Parse(answer.body)["data"]["result"]; };
    // Registering takes the product's token; the answer holds the device's own, which replaces it
    // for later requests. The returned function shares ownership of the client and so keeps it
    // alive.
    push->token = services->Shared().configuration.ProductToken();
    const Json registration = Json::Record{{"client_id", player.id}, {"device_id", device}, {"expired_at", 1}};
    push->token = result(push->Send("POST", "/v1/client/register", registration.Write())).As<std::string>();
    return [=] { return result(push->Send("GET", "/v1/client/notifications")); };
  }
};

TEST_F(PresenceTest, AnAbsentFriendIsAnsweredForAtOnceAndStillFindsTheInvitation) {
  using namespace std::chrono_literals;
  Player shirin(*services, "one"), farhad(*services, "two");
  shirin.Befriend(farhad);
  const auto hears = Device(shirin, "one"), asks = Device(farhad, "two");
  const auto presence = [&] { return shirin.Read("friendsProfile/")[0]["presence"].As<std::string>(); };
  // Each call sends another invitation and then reads what the sender hears at once, or "" if that
  // is nothing.
  const auto answers = [&] {
    shirin.Post("notif/", {{"friend_id", farhad.id}, {"type", "game"}, {"notif_data", R"({"room_id":"table"})"}});
    const Json heard = hears();
    return heard.Size() == 0 ? "" : heard[0]["notification_obj"]["body"].As<std::string>();
  };
  SharedTime::MoveOn(20s);
  EXPECT_EQ(presence(), "away") << "the game was never open";
  asks();
  // The friend asks at 20 and 25 seconds. At 37 the silence has lasted 12 seconds and they count
  // as online; at 42 it has lasted 17 and they are away.
  SharedTime::MoveOn(5s);
  asks();
  SharedTime::MoveOn(12s);
  EXPECT_EQ(presence(), "online") << "one lost request is no absence";
  EXPECT_EQ(answers(), "") << "who is there answers";
  SharedTime::MoveOn(5s);
  EXPECT_EQ(presence(), "away");
  EXPECT_EQ(answers(), veloria::push::Say(veloria::push::Sentence::isAway));
  EXPECT_EQ(asks().Size(), 2u) << "both invitations";

  SharedTime::MoveOn(60s);
  asks();
  SharedTime::MoveOn(60s);
  // Now 60 seconds of silence are fine, because the last two requests were 60 seconds apart as
  // well. The allowed silence grows with the friend's usual pace.
  EXPECT_EQ(presence(), "online") << "a page in the background asks once a minute";
  asks();
  farhad.Put("action_block/", {{"action", "block"}, {"client_id", shirin.id}});
  EXPECT_EQ(presence(), "away") << "nobody is there for those whom they have blocked";
}

}  // namespace veloria::server
