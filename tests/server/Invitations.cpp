/*
 * Follows one invitation link through the HTTP API, from the code that registering returns to the
 * coins that the inviter claims. Friends redeem the code, the test reads the inviter's steps back,
 * and then the first step is claimed. The calls build on each other, so their order matters.
 */
#include "tests/server/Player.h"

namespace veloria::server {

// Registers a device, and returns the code that invitation links from its player contain.
std::string LinkOf(Services& services, const std::string& device) {
  Client client(services.Address("api"));
  client.token = configuration::Configuration().ProductToken();
  return Json::Parse(client.Send("POST", "register/", R"({"device_id":")" + device + "\"}").body)["token"]
      .As<std::string>();
}

TEST_F(ServicesTest, EachFriendWhoComesByALinkIsOneStepOfTheLadder) {
  Player inviter(*services, "inviter");
  Player friendly(*services, "friend"), other(*services, "other");
  const std::string link = LinkOf(*services, "inviter");
  const auto come = [&](Player& player, const std::string& by) {
    // An empty string stands for success, so one comparison covers both the status and the reason
    // for a refusal.
    const auto answer = player.Post("create_referral_gift/", {{"ref_id", by}});
    return answer.status == 200 ? "" : answer.Data();
  };
  EXPECT_EQ(come(friendly, "d0000000000000000"), "invalid_ref_id");
  EXPECT_EQ(come(inviter, link), "invalid_ref_id");
  EXPECT_EQ(come(friendly, link), "");
  EXPECT_EQ(come(friendly, link), "referral_before");
  EXPECT_EQ(come(other, link), "");

  const auto step = [&](int index) { return inviter.Read("get_referral_data/")["items"][index]; };
  // Two friends have come, so two steps are ready, and the third has no gift yet.
  EXPECT_EQ(step(0)["status"], Json(1));
  EXPECT_EQ(step(1)["status"], Json(1));
  EXPECT_EQ(step(2)["status"], Json(0));
  EXPECT_FALSE(step(2).Has("gift_id"));
  const auto claim = [&](Player& player) {
    // The id is read through the inviter even when `other` claims, so the refusal concerns the
    // player and not the id.
    return player.Put("gift/", {{"gift_id", step(0)["gift_id"]}, {"ref_id", "true"}}).Data();
  };
  EXPECT_EQ(claim(other), "wrong code");
  EXPECT_EQ(Json::Parse(claim(inviter))["data"]["coin"], Json(5000));
  EXPECT_EQ(claim(inviter), "already owned");
  EXPECT_EQ(step(0)["status"], Json(2));
}

}  // namespace veloria::server
