/*
 * Cuts messages into numbered parts, repeats them until they are confirmed, and joins them again
 * in order. Send fills waiting_, Flush moves parts to flying_ as far as the windows allow, and
 * Input removes those that the other side confirms. Arriving parts go through early_ to arrived_,
 * where Receive takes whole messages. Nothing is sent outside Flush, so the caller must call it
 * regularly for confirmations and repeats.
 */
#include "net/transport/Kcp.h"

#include <algorithm>

namespace veloria::net {

namespace {

// These values are sent in the header. Input checks them as one range, so they must stay
// consecutive.
enum Command : std::uint8_t { Push = 81, Answer = 82, AskWindow = 83, TellWindow = 84 };

constexpr std::uint32_t sendWindow = 32;
constexpr std::uint32_t interval = 10;
constexpr std::uint32_t leastPatience = 30;
constexpr std::uint32_t mostPatience = 60'000;
constexpr std::uint32_t firstAskPause = 7000;
constexpr std::uint32_t lastAskPause = 120'000;
constexpr int mostSends = 20;

// Compares two packet numbers or two times, and returns a negative number if `later` is in fact the earlier one. This
// also works after the numbers have passed their highest value and started again at 0.
std::int32_t Distance(std::uint32_t later, std::uint32_t earlier) { return static_cast<std::int32_t>(later - earlier); }

// Reads the lowest byte first: 0x10, 0x01 gives 0x0110 = 272. The caller must have checked the
// length.
std::uint32_t Read(std::span<const std::uint8_t> bytes, std::size_t at, int size) {
  std::uint32_t value = 0;
  for (int i = size - 1; i >= 0; --i) value = value << 8 | bytes[at + i];
  return value;
}

void Append(Bytes& bytes, std::uint32_t value, int size) {
  for (int i = 0; i < size; ++i) bytes.push_back(static_cast<std::uint8_t>(value >> (8 * i)));
}

}  // namespace

void Kcp::Send(std::span<const std::uint8_t> message) {
  // Even an empty message takes one part. A message of 2400 bytes makes (2400 + 1174) / 1175 = 3
  // parts of 1175, 1175 and 50 bytes, with 2, 1 and 0 parts after them.
  const std::size_t parts = std::max<std::size_t>(1, (message.size() + longestPart - 1) / longestPart);
  for (std::size_t i = 0; i < parts; ++i) {
    const auto data = message.subspan(i * longestPart, std::min(longestPart, message.size() - i * longestPart));
    waiting_.push_back(
        {.partsAfter = static_cast<std::uint8_t>(parts - i - 1), .data = Bytes(data.begin(), data.end())});
  }
}

// One datagram may hold several parts, each with its own header. If a later one is malformed,
// those before it have already taken effect.
bool Kcp::Input(std::span<const std::uint8_t> datagram, std::uint32_t now) {
  const std::uint32_t firstBefore = flying_.empty() ? nextNumber_ : flying_.front().number;
  while (!datagram.empty()) {
    if (datagram.size() < headerSize || Read(datagram, 0, 4) != 0) return false;
    const auto command = datagram[4];
    const std::uint32_t time = Read(datagram, 8, 4);
    const std::uint32_t number = Read(datagram, 12, 4);
    const std::uint32_t allBefore = Read(datagram, 16, 4);
    const std::size_t size = Read(datagram, 20, 4);
    if (size > datagram.size() - headerSize || command < Push || command > TellWindow) return false;

    peerWindow_ = Read(datagram, 6, 2);
    // Each header confirms all parts before `allBefore`, and an Answer also confirms one single
    // part. With 5, 6 and 7 on their way, an Answer for 7 with `allBefore` 6 leaves just 6.
    std::erase_if(flying_, [&](const Part& part) {
      return Distance(allBefore, part.number) > 0 || (command == Answer && part.number == number);
    });
    // An Answer returns the time that this side wrote into the part, so the difference is the
    // round trip.
    if (command == Answer && Distance(now, time) >= 0) Measure(now - time);
    if (command == AskWindow) isAsked_ = true;
    // With expected_ at 10, part 137 is taken and 138 is dropped unconfirmed, so that it is sent
    // again. Repeated parts are confirmed too, because the first confirmation may have been lost.
    if (command == Push && Distance(number, expected_ + receiveWindow) < 0) {
      answers_.emplace_back(number, time);
      const auto data = datagram.subspan(headerSize, size);
      Accept({.partsAfter = datagram[5], .number = number, .data = Bytes(data.begin(), data.end())});
    }
    datagram = datagram.subspan(headerSize + size);
  }
  if (Distance(flying_.empty() ? nextNumber_ : flying_.front().number, firstBefore) > 0) Widen();
  return true;
}

// Averages the round trip and its variation to set the waiting time. A first trip of 100 ms gives
// 100 + 4 * 50 = 300 ms. If 180 ms follows, the averages become 110 and 57, and the time 338 ms.
// Zero means not measured yet, so the average is kept at 1 or more.
void Kcp::Measure(std::uint32_t roundTrip) {
  if (smoothTrip_ == 0) {
    smoothTrip_ = std::max(roundTrip, 1u);
    tripVariance_ = roundTrip / 2;
  } else {
    const std::uint32_t off = roundTrip > smoothTrip_ ? roundTrip - smoothTrip_ : smoothTrip_ - roundTrip;
    tripVariance_ = (3 * tripVariance_ + off) / 4;
    smoothTrip_ = std::max((7 * smoothTrip_ + roundTrip) / 8, 1u);
  }
  patience_ = std::clamp(smoothTrip_ + std::max(interval, 4 * tripVariance_), leastPatience, mostPatience);
}

// Allows more data to be on its way at the same time (the congestion window). The limit grows fast at first, with each
// confirmation, and later only once per round trip.
void Kcp::Widen() {
  if (window_ >= peerWindow_) return;
  constexpr std::uint32_t part = longestPart;
  if (window_ < threshold_) {
    ++window_;
    windowBytes_ += part;
  } else {
    windowBytes_ = std::max(windowBytes_, part);
    // With 2 parts, or 2350 bytes, this adds 587 + 73. The resulting 3010 bytes are short of the
    // 3525 for a third part, so window_ stays at 2 this time.
    windowBytes_ += part * part / windowBytes_ + part / 16;
    if ((window_ + 1) * part <= windowBytes_) window_ = (windowBytes_ + part - 1) / part;
  }
  if (window_ > peerWindow_) {
    window_ = peerWindow_;
    windowBytes_ = peerWindow_ * part;
  }
}

// Drops parts that were already passed on and keeps the first copy of an early one. If 5 and 6
// wait and the expected 4 arrives, all three move on and expected_ becomes 7.
void Kcp::Accept(Part part) {
  if (Distance(part.number, expected_) < 0) return;
  early_.try_emplace(part.number, std::move(part));
  for (auto next = early_.find(expected_); next != early_.end() && arrived_.size() < receiveWindow;
       next = early_.find(expected_)) {
    arrived_.push_back(std::move(next->second));
    early_.erase(next);
    ++expected_;
  }
}

std::optional<Bytes> Kcp::Receive() {
  if (arrived_.empty() || arrived_.size() <= arrived_.front().partsAfter) return std::nullopt;
  Bytes message;
  for (bool isLast = false; !isLast; arrived_.pop_front()) {
    const Part& part = arrived_.front();
    message.insert(message.end(), part.data.begin(), part.data.end());
    // Also stops at the last part held, so wrong counts from the sender can't lead past the end of
    // the queue.
    isLast = part.partsAfter == 0 || arrived_.size() == 1;
  }
  return message;
}

void Kcp::Put(std::uint8_t command, const Part& part, std::uint32_t time) {
  // A full part needs 24 + 1175 = 1199 bytes, so it fits once the datagram is empty.
  if (datagram_.size() + headerSize + part.data.size() > longestDatagram) PutOut();
  const std::size_t held = arrived_.size();
  Append(datagram_, 0, 4);
  Append(datagram_, command, 1);
  Append(datagram_, part.partsAfter, 1);
  Append(datagram_, held < receiveWindow ? static_cast<std::uint32_t>(receiveWindow - held) : 0, 2);
  Append(datagram_, time, 4);
  Append(datagram_, part.number, 4);
  Append(datagram_, expected_, 4);
  Append(datagram_, static_cast<std::uint32_t>(part.data.size()), 4);
  datagram_.insert(datagram_.end(), part.data.begin(), part.data.end());
}

void Kcp::PutOut() {
  if (!datagram_.empty()) output_(datagram_);
  datagram_.clear();
}

void Kcp::Flush(std::uint32_t now) {
  for (const auto& [number, time] : answers_) Put(Answer, {.number = number}, time);
  answers_.clear();

  // When the other side's buffer is full, this first waits 7 s and then asks, with pauses that
  // grow by half: 10.5 s, 15.75 s, up to 120 s. Any room reported ends the asking.
  if (peerWindow_ > 0) {
    askPause_ = 0;
  } else if (askPause_ == 0 || Distance(now, askAt_) >= 0) {
    if (askPause_ != 0) Put(AskWindow, {}, now);
    askPause_ = askPause_ == 0 ? firstAskPause : std::min(askPause_ + askPause_ / 2, lastAskPause);
    askAt_ = now + askPause_;
  }
  if (std::exchange(isAsked_, false)) Put(TellWindow, {}, now);

  const std::uint32_t open = std::min({sendWindow, peerWindow_, window_});
  while (!waiting_.empty() && flying_.size() < open) {
    flying_.push_back(std::move(waiting_.front()));
    waiting_.pop_front();
    flying_.back().number = nextNumber_++;
  }

  bool isLost = false;
  for (Part& part : flying_) {
    if (part.sends > 0 && Distance(now, part.resendAt) < 0) continue;
    if (part.sends == 0) {
      part.patience = patience_;
    } else {
      // Each repeat waits half as long again: 200, 300, 450 ms. The 20th sending marks the
      // connection as dead.
      part.patience += part.patience / 2;
      isLost = true;
    }
    part.resendAt = now + part.patience;
    if (++part.sends >= mostSends) isDead_ = true;
    Put(Push, part, now);
  }
  PutOut();
  // A repeat is taken as a sign of an overloaded network. With 16 parts allowed, the threshold
  // falls to 8 and the window starts again at 1.
  if (isLost) {
    threshold_ = std::max(open / 2, 2u);
    window_ = 1;
    windowBytes_ = longestPart;
  }
}

}  // namespace veloria::net
