/*
 * Tests what lies beneath the datagram transports, without sockets: bytes pass straight from one
 * object to another. The first test reads and writes single frames for each cipher. The second
 * wraps messages with a key that two sides share and checks which ones the receiver accepts. The
 * third joins two Kcp ends by queues that lose, delay and repeat datagrams, and moves a simulated
 * clock forward by hand.
 */
#include <gtest/gtest.h>

#include <deque>
#include <sstream>

#include "base/Error.h"
#include "base/Random.h"
#include "net/transport/DatagramFrame.h"
#include "net/transport/Kcp.h"

using namespace veloria;
using namespace veloria::net;

namespace {

// Checks that the game can read encrypted datagrams that another program has made, following the published descriptions
// of the ciphers.
TEST(DatagramFrame, ReadsWhatPeersEncipherAndNothingElse) {
  const std::string text = "0123456789";
  const Bytes payload(text.begin(), text.end());
  const struct {
    EncryptionType type;
    std::size_t size;
    const char* hex;
  } cases[] = {
      {EncryptionType::None, 18, "09 00 08 01 02 03 04 07 30 31 32 33 34 35 36 37 38 39"},
      {EncryptionType::Xxtea, 24, "01 02 02 EB 32 A4 F8 03 9A A3 F0 BD 56 BD 86 C4 BE A3 09 F3 58 E1 07 BA"},
      {EncryptionType::Aes256, 40,
       "01 01 02 EB 32 A4 F8 03 00 01 02 03 04 05 06 07 08 09 0A 0B 0C 0D 0E 0F 0A 23 DD 04 1B 79 48 8C C7 E6 1C 86 D3 "
       "F2 48 59"},
  };
  for (const auto& [type, size, hex] : cases) {
    Bytes frame;
    std::istringstream in(hex);
    for (int byte; in >> std::hex >> byte;) frame.push_back(static_cast<std::uint8_t>(byte));
    EncryptionType read;
    EXPECT_EQ(ReadFrame(frame, read), payload);
    EXPECT_EQ(read, type);

    const Bytes own = WriteFrame(payload, type);
    EXPECT_EQ(own.size(), size);
    EXPECT_EQ(ReadFrame(own, read), payload);
    EXPECT_EQ(ReadFrame(WriteFrame({}, type), read), Bytes());
    // A plain frame takes 8 bytes more than its payload (18 - 10), so 7 bytes can't hold even an
    // empty one.
    EXPECT_THROW(ReadFrame(std::span(own).first(7), read), Error);
    // Cutting three bytes leaves neither whole 32-bit words for XXTEA nor whole 16-byte blocks for
    // AES.
    if (type != EncryptionType::None) EXPECT_THROW(ReadFrame(std::span(own).first(size - 3), read), Error);
    // None of the three frames has a 3 in this place. This comes last because it spoils the frame.
    frame[1] = 3;
    EXPECT_THROW(ReadFrame(frame, read), Error);
  }
}

TEST(DatagramKey, CountsEachMessageOnceAndOnlyFromItsOwner) {
  const std::string text = DatagramKey::NewText();
  const auto key = std::make_shared<DatagramKey>(text, DatagramKey::Side::Server);
  // Gives null for an unknown id, which is how the stranger's messages find no key.
  const auto find = [&](std::uint32_t id) { return id == key->Id() ? key : nullptr; };
  const Framing shirin(true, std::make_shared<DatagramKey>(text, DatagramKey::Side::Client));
  const Framing stranger(true, std::make_shared<DatagramKey>(DatagramKey::NewText(), DatagramKey::Side::Client));
  const Framing plain(true, nullptr);
  const Bytes word{'s', 'a', 'l', 'a', 'm'};

  Framing server(true, find, false);
  const Bytes first = shirin.Wrap(word), second = shirin.Wrap(word), third = shirin.Wrap({});
  EXPECT_NE(first, second);
  EXPECT_EQ(server.Unwrap(second), word);
  EXPECT_EQ(server.Unwrap(first), word) << "one message may overtake another";
  EXPECT_EQ(server.Unwrap(third), Bytes());
  Framing another(true, find, false);
  // The second Framing has received nothing itself but finds the same key, so the record of used
  // messages has to belong to the key and not to the connection.
  for (const Bytes& recorded : {first, second, third}) {
    EXPECT_THROW(server.Unwrap(recorded), Error);
    EXPECT_THROW(another.Unwrap(recorded), Error) << "on a new connection, too";
  }
  Bytes changed = shirin.Wrap(word);
  for (const std::size_t place : {0, 3, 8, 16, 20, 21, 36}) {
    Bytes frame = changed;
    frame[place] ^= 1;
    EXPECT_THROW(server.Unwrap(frame), Error) << place;
  }
  // The failed attempts above must not use up the message's number: the unchanged original is
  // still accepted, once.
  EXPECT_EQ(server.Unwrap(changed), word);
  // Both sides share one text, so the key's side has to tell the two directions apart.
  EXPECT_THROW(server.Unwrap(server.Wrap(word)), Error) << "the server's own words come back";
  EXPECT_THROW(server.Unwrap(stranger.Wrap(word)), Error);
  EXPECT_THROW(server.Unwrap(plain.Wrap(word)), Error);
  EXPECT_THROW(Framing(true, find, false).Unwrap(plain.Wrap(word)), Error);
  // Only the last argument differs from the line before: it lets messages without a key in.
  EXPECT_EQ(Framing(true, find, true).Unwrap(plain.Wrap(word)), word) << "on the server's own machine";
}

TEST(Kcp, DeliversEverythingInOrderOverABadLine) {
  struct Flight {
    std::uint32_t due;
    Bytes datagram;
  };
  Random chance(7);
  // The simulated time in milliseconds. It soon exceeds the largest number with 32 bits and begins again at 0, to test
  // that, too.
  std::uint32_t now = 0xFFFFFF00;
  std::deque<Flight> toServer, toClient;
  const auto line = [&](std::deque<Flight>& way) {
    return [&](std::span<const std::uint8_t> bytes) {
      EXPECT_LE(bytes.size(), Kcp::longestDatagram);
      if (chance.Range(0, 5) == 0) return;  // drops one of five datagrams, as a bad network does
      // Delays of 5 to 59 milliseconds let later datagrams overtake earlier ones.
      way.push_back({now + chance.Range(5, 60), Bytes(bytes.begin(), bytes.end())});
      // Delivers one of ten datagrams twice, as a bad network may do.
      if (chance.Range(0, 10) == 0) way.push_back(way.back());
    };
  };
  Kcp client(line(toServer));
  Kcp server(line(toClient));

  constexpr int messages = 60;
  const auto make = [](int i) {
    // The sizes grow from 1 to 1 + 59 * 37 = 2184 bytes, with the longest allowed message in the
    // middle. Each message is filled with its own number, so a swapped one is noticed.
    return Bytes(i == 30 ? Kcp::longestMessage : 1 + i * 37, static_cast<std::uint8_t>(i));
  };
  for (int i = 0; i < messages; ++i) client.Send(make(i));
  int received = 0;
  for (int step = 0; step < 60'000 && received < messages; ++step, now += 10) {
    // Each end sends into the other queue, so the queue being walked through doesn't change under
    // the iterator. Flushing after the input lets answers leave in the same step.
    for (auto [way, end] : {std::pair(&toServer, &server), std::pair(&toClient, &client)}) {
      for (auto flight = way->begin(); flight != way->end();) {
        // The signed difference stays right when the clock begins again at 0. At 0xFFFFFFFA, a
        // datagram due in 30 milliseconds has the due time 24; the difference is -30, so it waits,
        // while a plain comparison would deliver it at once.
        if (static_cast<std::int32_t>(now - flight->due) < 0) {
          // Goes on instead of stopping, because the queue isn't sorted by due time.
          ++flight;
          continue;
        }
        EXPECT_TRUE(end->Input(flight->datagram, now));
        flight = way->erase(flight);
      }
      end->Flush(now);
    }
    while (const auto message = server.Receive()) EXPECT_EQ(*message, make(received++));
  }
  EXPECT_EQ(received, messages);
  EXPECT_FALSE(client.IsDead());

  toServer.clear();
  client.Send(Bytes(5));
  // Nothing is delivered from here on, so the client gets no answer and must give up by itself,
  // within 10,000 simulated seconds.
  for (int step = 0; step < 10'000 && !client.IsDead(); ++step, now += 1000) client.Flush(now);
  EXPECT_TRUE(client.IsDead());
}

}  // namespace
