/*
 * Checks the JSON reader and writer, the moments in time and the packed form of records. Reading
 * is lenient about unknown and absent members but strict about malformed text and values that
 * don't fit, and an Error names the place. Packing puts a compressed text behind its length.
 * Compress and Decompress work on texts and throw, while Serialize and Deserialize work on records
 * and give none when the data can't be read.
 */
#include <gmock/gmock.h>

#include "base/Encoding.h"
#include "base/Error.h"
#include "base/Json.h"
#include "models/json/DateTime.h"
#include "models/json/Packing.h"
#include "models/room/Notices.h"
#include "models/room/RoomRoundData.h"

namespace veloria::models {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

TEST(Models, ReadWhatIsKnownAndKeepDefaultsForTheRest) {
  // The unknown member x is skipped with its nested values, and the brace inside a text doesn't
  // end it early. "01" is not taken for "1". Of the two values for "4" the later one, 9, stays,
  // and the absent "3" and "5" keep their defaults.
  const auto card = FromJson<PlayCard>(
      R"( { "x" : {"0":[-1e999,{"a":"}"}]}, "01":7, "6" : 2, "0" : "\u0633\ud83c\udca1\n\"", "1":null, "4":1, "4":9 } )");
  EXPECT_EQ(ToString(*card), R"({"0":"س🂡\n\"","1":null,"3":"","4":9,"5":255,"6":2})");
  EXPECT_EQ(FromJson<PlayCard>("null"), std::nullopt);
}

TEST(Models, WriteBrokenTextsSoThatAnyReaderCanReadThem) {
  // The byte DB opens a sequence of two bytes, but the i after it can't be the second. Only the
  // broken byte is replaced and the i stays.
  const std::string name = "Sh\xDBirin";
  EXPECT_EQ(Json::Parse(ToString(PlayCard{.playedBy = name}))["1"].As<std::string>(), "Sh\uFFFDirin");
}

TEST(Models, TellNullFromEmpty) {
  const auto message = FromJson<PlayerMessageData>(R"({"2":"","3":null,"5":{}})");
  EXPECT_FALSE(message->textPayloadEn.IsNull());
  EXPECT_TRUE(message->textPayloadFa.IsNull());
  EXPECT_EQ(ToString(*message), R"({"0":"NotSet","1":"NotSet","2":"","3":null,"4":false,"5":{}})");

  // Clear keeps the 320 and leaves the null list null. Adding the first entry then turns null into
  // a list.
  auto bids = FromJson<ShelemData>(R"({"2":320,"4":null})");
  bids->Clear();
  EXPECT_EQ(ToString(*bids), R"({"0":"None","1":0,"2":320,"3":0,"4":null,"5":[],"6":null})");
  bids->currentRoundObligations.push_back({ObligateType::Pass, "2", 0});
  EXPECT_THAT(ToString(*bids), HasSubstr(R"("4":[{"0":"Pass","1":"2","2":0}])"));
}

TEST(Models, ReadEnumerationsByNameAndNumber) {
  EXPECT_EQ(FromJson<ShelemScoreData>(R"({"3":"TeamB"})"), FromJson<ShelemScoreData>(R"({"3":3})"));
  // If an enumeration has no name for a number that was read, the value keeps that number.
  EXPECT_THAT(ToString(*FromJson<RoomNotifyData>(R"({"0":9})")), HasSubstr(R"("0":"9")"));
}

TEST(Models, RefuseWhatDoesNotFitAndNameThePlace) {
  // The place is built from member names and list positions counted from zero: 8[2].5 is member 5
  // of the third entry in list 8. The last case shows that even the value of an unknown member has
  // to be well formed.
  const std::pair<const char*, const char*> cases[] = {
      {"", "at the top: expected {"},
      {"[]", "at the top: expected {"},
      {"{} x", "more text"},
      {R"({"0")", "0: expected :"},
      {R"({"0":1,})", "0: expected \""},
      {R"({"0":256})", "0: number out of range"},
      {R"({"0":-1})", "0: number out of range"},
      {R"({"0":1.5})", "0: not a whole number"},
      {R"({"0":"1"})", "0: not a whole number"},
      {R"({"0":null})", "0: not a whole number"},
      {R"({"7":5})", "7: not a text"},
      {R"({"7":"\ud8)", "7: an unknown escape"},
      {R"({"7":"abc)", "7: a text without an end"},
      {R"({"12":1})", "12: not true or false"},
      {R"({"8":[{"4":1},{"4":1},{"5":"x"}]})", "8[2].5: not a whole number"},
      {R"({"8":[null]})", "8[0]: expected {"},
      {R"({"18":{"0":"Nothing"}})", "18.0: no member"},
      {R"({"17":{"4":{"TeamX":{}}}})", "17.4.TeamX: no member"},
      {R"({"x":[1,}})", "x[1]: not a number"},
  };
  for (const auto& [json, message] : cases) {
    EXPECT_THAT([&] { FromJson<RoomRoundData>(json); }, ThrowsMessage<Error>(HasSubstr(message))) << json;
  }
}

TEST(Models, BoundNestingAndMemory) {
  // The brackets stand in an unknown member, so skipping needs a bound on depth too, or deep input
  // could use up the stack.
  EXPECT_THROW(FromJson<RoomRoundData>(R"({"x":)" + std::string(10000, '[')), Error);
  // An empty entry takes three characters here but becomes a whole record in memory. A million of
  // them must be refused by their count, as the text itself is only about three megabytes.
  std::string cards = R"({"8":[{})";
  for (int i = 0; i < 1000000; ++i) cards += ",{}";
  EXPECT_THAT([&] { FromJson<RoomRoundData>(cards + "]}"); }, ThrowsMessage<Error>(HasSubstr("too many entries")));
}

TEST(DateTimes, ReadBackToTheSameMoment) {
  for (const char* text : {"0001-01-01T00:00:00+00:00", "2024-03-15T18:30:00.25+03:30", "1969-12-31T23:59:59-05:00"}) {
    EXPECT_EQ(DateTime::Parse(text)->ToString(), text);
  }
  EXPECT_EQ(DateTime().ToString(), "0001-01-01T00:00:00+00:00");
  // Equality goes by the moment and not by the written offset: 18:30 at +03:30 is 15:00 in UTC.
  EXPECT_EQ(DateTime::Parse("2024-03-15T15:00:00.0000000Z"), DateTime::Parse("2024-03-15T18:30:00+03:30"));
  EXPECT_EQ(DateTime::Parse("1970-01-01T00:00:01.5")->UnixMilliseconds(), 1500);
  // Refused are an empty text, a day that February lacks, a date without a time, hour 24 and an
  // offset with a single digit.
  for (const char* text : {"", "2024-02-30T00:00:00Z", "2024-03-15", "2024-03-15T24:00:00", "2024-03-15T10:00:00+3"}) {
    EXPECT_EQ(DateTime::Parse(text), std::nullopt) << text;
  }
}

TEST(Packing, CarriesLengthAndGzip) {
  // These characters decode to the bytes 3, 0, 0, 0, 1F, 8B: the length with its lowest byte
  // first, then the mark that opens gzip data.
  EXPECT_TRUE(Compress("abc").starts_with("AwAAAB+L"));
  for (const std::string text : {"", "سلام", "{\"0\":1}"}) EXPECT_EQ(Decompress(Compress(text)), text);
  // Joins a length and a compressed text that need not agree. The lengths are passed as views
  // because they contain zero bytes, at which a plain C string would end.
  const auto packed = [](std::string_view length, std::string_view text) {
    return EncodeBase64(std::string(length) + Gzip(text));
  };
  using namespace std::string_view_literals;
  // A length that is too small cuts the text, but one that is too large is an error. The last
  // packed case claims three characters and holds more than the longest text allowed, so the
  // claimed length can't be relied on alone.
  EXPECT_EQ(Decompress(packed("\2\0\0\0"sv, "abc")), "ab");
  EXPECT_THROW(Decompress(packed("\4\0\0\0"sv, "abc")), Error);
  EXPECT_THROW(Decompress(packed("\3\0\0\xFF"sv, "abc")), Error);
  EXPECT_THROW(Decompress(packed("\3\0\0\0"sv, std::string(longestPackedText + 1, ' '))), Error);
  // Decodes to two bytes, fewer than the four of the length.
  EXPECT_THROW(Decompress("AwA="), Error);
}

TEST(Packing, GivesNoRecordForWhatItCannotRead) {
  const RoomLockHand locked{true, "p1"};
  EXPECT_EQ(Deserialize<RoomLockHand>(Serialize(locked)), locked);
  EXPECT_EQ(Deserialize<RoomLockHand>(Serialize(std::optional<RoomLockHand>())), std::nullopt);
  // Three kinds of damage: nothing at all, JSON that was never packed, and a sound package around
  // JSON that breaks off.
  for (const std::string& damaged : {std::string(), ToString(locked), Compress(R"({"0":)")}) {
    EXPECT_EQ(Deserialize<RoomLockHand>(damaged), std::nullopt) << damaged;
  }
}

}  // namespace
}  // namespace veloria::models
