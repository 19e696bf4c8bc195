/*
 * Stores no time of its own: `Ask` hands the server's answer to `Configuration`, and `Now` reads
 * the time from there for the functions that compare a moment with the present.
 */
#include "player/economy/ServerClock.h"

#include <cmath>

#include "base/Log.h"
#include "services/backend/Social.h"
#include "services/settings/Configuration.h"

namespace veloria {

DateTime ServerClock::Now() { return Configuration::ServerTime(); }

std::int64_t ServerClock::SecondsUntil(std::int64_t moment) {
  return std::max<std::int64_t>(moment - static_cast<std::int64_t>(Now().UnixSeconds()), 0);
}

// A moment 500 seconds ahead gives 500, not -500.
double ServerClock::AgeOf(DateTime moment) { return std::abs(Now().SecondsSince(moment)); }

void ServerClock::Ask(std::function<void()> onAnswer, std::function<void()> onError) {
  const auto fail = [onError](const Post::Respond&) {
    if (onError) onError();
  };
  Social::GetServerTime(
      [onAnswer, fail](const Post::Respond& reply) {
        const auto time = DateTime::ParseUtc(reply.data, storedDatePattern);
        // An unreadable answer ends like a failed request, and the known time stays unchanged.
        if (!time) {
          log::Warning("The server's time can't be read: " + reply.data);
          return fail(reply);
        }
        // This must come before `onAnswer`, so that `Now` already uses the new time there.
        Configuration::SetServerTime(*time);
        if (onAnswer) onAnswer();
      },
      fail, std::chrono::seconds(60));
}

std::string ServerClock::Write(DateTime time) { return time.FormatUtc(storedDatePattern); }

// Callers can detect a failure by comparing the result with `DateTime()`.
DateTime ServerClock::Read(const std::string& text) {
  return DateTime::ParseUtc(text, storedDatePattern).value_or(DateTime());
}

}  // namespace veloria
