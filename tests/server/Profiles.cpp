/*
 * Saves profiles and looks at them with other eyes: as another player, as a device that has lost
 * its data, and as a moderator. The server merges two uploaded texts, the saved record and the
 * exposed profile, into what others may see. The tests pick values that show which of the two a
 * field comes from, and how odd ones are read.
 */
#include <gmock/gmock.h>

#include "tests/server/Fixture.h"

namespace veloria::server {

std::string Upload(const Json& record, const Json& exposed) {
  return Json(Json::Record{{"data", record.Write()}, {"exposed_data", exposed.Write()}}).Write();
}

TEST_F(ServicesTest, OthersSeeTheExposedProfileButNoSecrets) {
  Client owner = Api();
  const std::string player = owner.SignIn("device");
  // The name differs from the exposed one, which wins. `bio` and `win_offline` are given here
  // alone and still reach other players.
  const Json record = Json::Record{{"name", "old"}, {"bio", "سلام"}, {"win_offline", "{\"Hokm\":3}"}, {"coin", "9"}};
  const Json exposed = Json::Record{{"name", "Shirin_7"},
                                    {"boarder", "12"},
                                    {"avatar", "no number"},
                                    {"achievements", Json::Record{{"Achievements", "[3,1]"}}},
                                    {"chamber_cups", Json::List{4, 5}},
                                    {"vnn_token", "secret-push-token"}};
  const Json own = Json::Parse(owner.Send("PUT", "profile/", Upload(record, exposed)).Data());
  EXPECT_EQ(own["client_name"], Json("Shirin_7"));

  Client other = Api();
  other.SignIn("other device");
  const std::string text = other.Send("GET", "profile/?client_id=" + player).Data();
  const Json seen = Json::Parse(text);
  EXPECT_EQ(seen["client_id"], Json(player));
  EXPECT_EQ(seen["bio"], Json("سلام"));
  EXPECT_EQ(seen["client_level"], Json(12));
  EXPECT_EQ(seen["avatar"], Json(43)) << "an unreadable number counts as missing";
  // The achievements were sent as text within an object and the cups as a real list; both come
  // back as lists.
  EXPECT_EQ(seen["achievements"], Json(Json::List{3, 1}));
  EXPECT_EQ(seen["chamber_cup"], Json(Json::List{4, 5}));
  EXPECT_EQ(seen["win_offline"], Json("{\"Hokm\":3}"));
  // Searches the whole answer, so the token would be found under whatever key it appeared.
  EXPECT_THAT(text, testing::Not(testing::HasSubstr("secret-push-token")));
  EXPECT_EQ(other.Send("GET", "profile/?client_id=nobody").status, 404);
}

TEST_F(ServicesTest, AnEmptyDeviceDoesNotWipeTheSavedRecord) {
  Client client = Api();
  client.SignIn("device");
  client.Send("PUT", "profile/", Upload(Json::Record{{"coin", "700"}}, Json::Record()));
  // An empty `data` counts as no record at all, so the 700 coins saved before must stay.
  client.Send("PUT", "profile/", R"({"data":"","exposed_data":"{}"})");
  // Registering is done with the product's token, not the player's. The answer is the saved
  // record, which a device without data can start from.
  client.token = services->Shared().configuration.ProductToken();
  EXPECT_EQ(client.Send("POST", "register/", R"({"device_id":"device"})").Data(), R"({"coin":"700"})");
}

TEST_F(ServicesTest, OnlyModeratorsBan) {
  Client client = Api();
  const std::string moderator = client.SignIn("device");
  Client rude = Api();
  const std::string banned = rude.SignIn("other device");
  const std::string ban = Json(Json::Record{{"client_id", banned}, {"duration", "2"}, {"reason", "rude"}}).Write();
  EXPECT_EQ(client.Send("PUT", "ban_account/", ban).status, 403);

  Appoint(moderator);
  Client again = Api();
  // This token was given out before the appointment and works for banning now, so the right to ban
  // isn't fixed when a player signs in.
  again.token = client.token;
  EXPECT_EQ(again.Send("PUT", "ban_account/", ban).status, 200);
  again.token = rude.token;
  // A banned player's login is still answered, and the answer tells the game about the ban.
  EXPECT_EQ(Json::Parse(again.Send("PUT", "login/").Data())["ban_type"], Json("ban"));
}

}  // namespace veloria::server
