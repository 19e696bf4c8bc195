/*
 * Reads replies of the backend from JSON and checks the values, the names of the members and the
 * way back to text. FromJson fills a record through its member table, in which a member may have a
 * converter of its own, and ToString writes through the same table. A small record made for the
 * test shows how numbers sent as text are read, defaulted or refused.
 */
#include <gmock/gmock.h>

#include "base/Error.h"
#include "models/backend/ChatPayloads.h"
#include "models/backend/Replies.h"
#include "models/json/Converters.h"

namespace veloria::models {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

TEST(Replies, CountersAreKeptByMap) {
  // The text has to come back character for character, including the null inside the first
  // counter.
  const std::string text =
      R"({"0":{"Hokm":{"0":120,"1":30,"2":null}},"1":{"MenchClassic":[{"0":7,"1":2,"2":"m1"}]},"2":500,"3":80,"4":200})";
  const auto counters = FromJson<CounterResponse>(text);
  EXPECT_EQ(counters->categoriesCounter.at(MapType::Hokm).playersCount, 120);
  EXPECT_EQ(ToString(*counters), text);
}

TEST(Replies, ABlockHasADay) {
  EXPECT_EQ(BlockedClientData{.createdAtRaw = "03/15/2024"}.CreatedAt().ToString(), "2024-03-15T00:00:00+00:00");
  // Only two digits each for month and day and four for the year are read as a day. Other texts
  // give the present time, so the check allows two seconds between the two readings of the clock.
  for (const char* text : {"3/15/2024", "2024-03-15", "13/01/2024", ""}) {
    const BlockedClientData block{.createdAtRaw = text};
    EXPECT_NEAR(block.CreatedAt().UnixMilliseconds(), DateTime::Now().UnixMilliseconds(), 2000) << text;
  }
}

TEST(Replies, ProfilesHaveTheBackendsNames) {
  const auto reply = FromJson<BirthdayResponse>(
      R"({"birthdays":[{"client_id":"c1","name":"Sara","avatar":4,"legendary_boarder":-1,"VERIFICATION_TYPE":2}]})");
  ASSERT_EQ(reply->clientExposedData.size(), 1u);
  EXPECT_EQ(reply->clientExposedData[0].clientName, "Sara");
  EXPECT_EQ(reply->clientExposedData[0].verificationType, VerificationType::Gold);
}

using models::operator==;

// Has one member for each of the two converters, so both can be tried without a real reply.
struct Participant {
  bool haveVip = false;
  std::int32_t avatar = 0;

  static const Members members;
};

const Members Participant::members = MembersOf<Participant>({
    {"VIP", &Participant::haveVip, intStringToBoolConverter},
    {"avatar", &Participant::avatar, stringToIntConverter},
});

TEST(Converters, ReadNumbersThatTravelAsText) {
  // Only the number one means true, so "7" and "-1" give false. An avatar text that is no 32-bit
  // whole number gives 0, as "4.2" and "3000000000" do, while blanks and a plus sign are accepted.
  const std::tuple<const char*, bool, int> readable[] = {
      {R"({"VIP":"1","avatar":"42"})", true, 42},  {R"({"VIP":" 1 ","avatar":42})", true, 42},
      {R"({"VIP":"7","avatar":""})", false, 0},    {R"({"VIP":"-1","avatar":"4.2"})", false, 0},
      {R"({"VIP":"0","avatar":" +5"})", false, 5}, {R"({"avatar":"3000000000"})", false, 0},
  };
  for (const auto& [json, haveVip, avatar] : readable) {
    EXPECT_EQ(FromJson<Participant>(json), (Participant{haveVip, avatar})) << json;
  }
  // Here reading fails instead of falling back to a default. The size matters only for a real
  // number: 3000000000 is refused, but the same digits as text gave 0 above.
  const std::pair<const char*, const char*> refused[] = {
      {R"({"VIP":"x"})", "Unexpected value: x"},
      {R"({"VIP":1})", "Unexpected token type: Integer"},
      {R"({"VIP":null})", "Unexpected token type: Null"},
      {R"({"avatar":4.2})", "Unexpected token type: Float"},
      {R"({"avatar":{}})", "Unexpected token type: StartObject"},
      {R"({"avatar":3000000000})", "number out of range"},
  };
  for (const auto& [json, message] : refused) {
    EXPECT_THAT([&] { FromJson<Participant>(json); }, ThrowsMessage<Error>(HasSubstr(message))) << json;
  }
  EXPECT_EQ(ToString(Participant{true, 5}), R"({"VIP":"1","avatar":"5"})");
}

}  // namespace
}  // namespace veloria::models
