/*
 * Fixes the MessagePack form of the packets, so that a change which other programs couldn't read
 * is noticed. ExpectBytes compares in both directions: it encodes a packet, decodes the expected
 * bytes and encodes the result again. The other tests cover the parts beneath: the shortest form
 * of numbers, values of mixed kinds, fields that are unknown or missing, and broken input, for
 * which Decode gives no packet but a reason.
 */
#include <gmock/gmock.h>

#include <sstream>

#include "net/packets/Chat.h"
#include "net/packets/Core.h"
#include "net/packets/InRoom.h"

using namespace veloria::net;

namespace {

// Reads into an int, because a stream would read a single character into a byte. It stops at the
// end or at the first group that isn't hexadecimal.
Bytes FromHex(const std::string& text) {
  Bytes bytes;
  std::istringstream in(text);
  for (int byte; in >> std::hex >> byte;) bytes.push_back(static_cast<std::uint8_t>(byte));
  return bytes;
}

// Checks that a packet is written as exactly these bytes, and that reading these bytes and writing the result gives the
// same bytes again.
template <typename Packet>
void ExpectBytes(const Packet& packet, const std::string& hex) {
  const Bytes bytes = FromHex(hex);
  EXPECT_EQ(Encode(packet), bytes) << hex;
  const auto read = Decode<Packet>(bytes);
  // Leaves only this function, not the calling test, and needs it to return void.
  ASSERT_TRUE(read) << hex;
  EXPECT_EQ(Encode(*read), bytes) << hex;
}

TEST(Packets, TravelAsTheExactBytesThatPeersExpect) {
  // Fields become a map with their numbers as text keys, and an unset one is written as nil (C0)
  // instead of being left out. Here appVersion, 7, stands under the key "1".
  ExpectBytes(ConnectPacket{.appVersion = 7}, "83 A1 30 C0 A1 31 07 A1 32 C0");
  ExpectBytes(ErrorPacket{.code = -1}, "82 A1 30 FF A1 31 C0");
  // This packet becomes an empty list, not an empty map, which would be 80.
  ExpectBytes(PrivateMessageReceiverRequest{}, "90");
  ExpectBytes(Envelope{.action = OutgoingPacketActions::ConnectWithRemoteConfig,
                       .sendType = SendType::Reliable,
                       .payload = Bytes{1, 2, 3}},
              "85 A1 30 65 A1 31 01 A1 32 C0 A1 33 C0 A1 34 C4 03 01 02 03");
  // The action is -304, too low for one signed byte, so it takes the two bytes FE D0 after the
  // prefix D1.
  ExpectBytes(Envelope{.action = OutgoingPacketActions::JoinRoomError, .clientToken = "abc"},
              "85 A1 30 D1 FE D0 A1 31 00 A1 32 A3 61 62 63 A1 33 C0 A1 34 C0");
  ExpectBytes(
      CreateRoomRequestPacket{
          .type = "x",
          .roomOption =
              RoomOption{.maxPlayer = 200, .playersTtl = 60, .emptyRoomTtl = -1, .properties = TextMap::value_type{}}},
      "82 A1 30 A1 78 A1 31 85 A1 30 CC C8 A1 31 3C A1 32 FF A1 33 80 A1 34 C0");
  // A packet can list its receivers. An empty list is written differently from a missing one; if it is missing, the
  // receiver type alone decides who gets the packet.
  ExpectBytes(VoicePublishDataRequest{SendOption{ReceiverType::MasterClient, std::nullopt}, Bytes{0, 1}},
              "82 A1 30 82 A1 30 02 A1 31 C0 A1 31 C4 02 00 01");
  ExpectBytes(SendOption{ReceiverType::Others, TextList::value_type{}}, "82 A1 30 00 A1 31 90");
  ExpectBytes(RpcRequestPacket{.functionParameters = Value::List{5, "a", true}},
              "86 A1 30 00 A1 31 C0 A1 32 C0 A1 33 C0 A1 34 C0 A1 35 93 05 A1 61 C3");
}

TEST(Packets, EveryKindOfNumberTakesItsShortestForm) {
  // Most of these lie at a border: 127 and -32 are the last to fit in a single byte, while 128 and
  // -33 need a prefix.
  for (const auto& [number, hex] :
       std::vector<std::pair<std::int64_t, std::string>>{{127, "7F"},
                                                         {128, "CC 80"},
                                                         {300, "CD 01 2C"},
                                                         {65536, "CE 00 01 00 00"},
                                                         {-32, "E0"},
                                                         {-33, "D0 DF"},
                                                         {-1000, "D1 FC 18"},
                                                         {-40000, "D2 FF FF 63 C0"},
                                                         {INT64_MIN, "D3 80 00 00 00 00 00 00 00"}}) {
    Writer out;
    out.Write(number);
    EXPECT_EQ(out.Take(), FromHex(hex)) << number;
    // The limits span the whole range, so only the form is tested here and not the range check.
    EXPECT_EQ(Reader(FromHex(hex)).Integer(INT64_MIN, INT64_MAX), number);
  }
}

TEST(Packets, ValuesOfEveryKindSurviveARelay) {
  // The lengths go beyond the shortest forms: 40 characters exceed 31, 70,000 exceed the 65,535 of
  // a two-byte length, 300 bytes exceed 255 and 20 elements exceed 15. UINT64_MAX doesn't fit a
  // signed number.
  const Value::List values = {Value(),
                              false,
                              1.5f,
                              0.1,
                              UINT64_MAX,
                              -5,
                              std::string(40, 'x'),
                              std::string(70'000, 'y'),
                              Bytes(300, 7),
                              Value::List(20, 1),
                              Value::Map{{"key", Value::List{}}, {2, Value()}}};
  const auto read = Decode<RpcRequestPacket>(Encode(RpcRequestPacket{.functionParameters = values}));
  ASSERT_TRUE(read);
  EXPECT_EQ(*read->functionParameters, values);
}

TEST(Packets, ReadersTakeWhatNewerPeersMaySend) {
  // Checks that an unusual packet can be read: its fields are in another order, some keys are unknown, one field is
  // missing, and the key "10" must not be taken for "1".
  const auto envelope = Decode<Envelope>(
      FromHex("84 A1 34 C4 01 09 A1 78 92 81 A1 61 D6 01 00 00 00 00 CB 00 00 00 00 00 00 00 00 A2 31 30 05 A1 30 65"));
  ASSERT_TRUE(envelope);
  EXPECT_EQ(envelope->action, OutgoingPacketActions::ConnectWithRemoteConfig);
  EXPECT_EQ(envelope->payload, Bytes{9});
  // The packet has no key "1", so the field keeps its default.
  EXPECT_EQ(envelope->sendType, SendType::UnReliable);

  const auto config = Decode<RemoteConfigPacket>(FromHex("83 A1 35 01 A2 31 30 20 A2 31 33 0F"));
  ASSERT_TRUE(config);
  // The value 0x20 under the key "10" is 32, and 0x0F under "13" is 15.
  EXPECT_EQ(config->timeoutLimit, 32u);
  EXPECT_EQ(config->loopDelayTime, 15);
}

TEST(Packets, BrokenBytesGiveNoPacketAndAReason) {
  std::string nested = "81 A1 78";
  // The lists stand under the unknown key "x", so even skipping a value must limit its depth, or
  // the stack could run out.
  for (int i = 0; i < 5000; ++i) nested += " 91";
  // In turn: no map, an end before the second field, a key that isn't text, a truth value for a
  // number, a number too large, and then a map and a text that claim over four billion entries or
  // bytes. Such lengths have to be checked before memory is set aside for them.
  for (const std::string& hex : {std::string("05"), std::string("82 A1 30 01"), std::string("81 01 01"),
                                 std::string("81 A1 30 C3"), std::string("81 A1 30 CF FF FF FF FF FF FF FF FF"),
                                 std::string("DF FF FF FF FF"), std::string("81 A1 31 DB FF FF FF FF"), nested}) {
    std::string error;
    // Shortens the text because the nested case is about 15,000 characters long.
    EXPECT_FALSE(Decode<ErrorPacket>(FromHex(hex), &error)) << hex.substr(0, 60);
    EXPECT_THAT(error, testing::StartsWith("MessagePack: "));
  }
  // A lone nil gives no packet either, but the test doesn't ask for a reason.
  EXPECT_FALSE(Decode<ErrorPacket>(FromHex("C0")));
}

}  // namespace
