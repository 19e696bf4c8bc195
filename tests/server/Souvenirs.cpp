#include "tests/server/Player.h"

namespace veloria::server {

TEST_F(ServicesTest, SouvenirsAreNumberedAndRememberOnlyWhoReallyGaveThem) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  for (const std::string& giver : {std::string("GiftUI"), farhad.id}) {
    shirin.Post("apply_souvenor/", {{"client_id", giver}, {"item_id", "3"}, {"anonymous", "0"}});
  }
  for (const char* unknown : {"-1", "99999", "4294967299"}) {
    EXPECT_GE(
        shirin.Post("apply_souvenor/", {{"client_id", "GiftUI"}, {"item_id", unknown}, {"anonymous", "0"}}).status,
        400);
  }
  const Json shown = farhad.Read("get_client_souvenirs/?page=0&client_id=" + shirin.id);
  EXPECT_EQ(shown["total_count"], Json(2));
  EXPECT_EQ(shown["souvenirs"][0]["num"], Json(2));
  EXPECT_EQ(shown["souvenirs"][0]["has_buyer"], Json(false)) << "he never sent anything";
  EXPECT_EQ(farhad.Read("profile/?client_id=" + shirin.id)["souvenirs"].Size(), 2u);
  for (const char* page : {"1", "1073741824"}) {
    const std::string question = std::string("get_client_souvenirs/?page=") + page + "&client_id=" + shirin.id;
    EXPECT_EQ(farhad.Read(question)["souvenirs"].Size(), 0u) << page;
  }

  shirin.Upload({{"profile_souvenir_visibility", "Private"}}, {{"name", "Shirin"}});
  EXPECT_EQ(farhad.Read("profile/?client_id=" + shirin.id)["souvenirs"].Size(), 0u);
  EXPECT_EQ(shirin.Read("profile/")["souvenirs"].Size(), 2u);
}

}  // namespace veloria::server
