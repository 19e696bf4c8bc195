#include "clans/ServicesClock.h"

#include "base/DateTime.h"
#include "services/backend/Social.h"

namespace veloria {

void ServicesClock::Set() {
  Social::GetServerTime([](const Post::Respond& reply) {
    if (const auto time = DateTime::ParseUtc(reply.data, storedDatePattern)) {
      ahead_ = time->SecondsSince(DateTime::Now());
    }
  });
}

std::int64_t ServicesClock::Now() { return static_cast<std::int64_t>(DateTime::Now().UnixSeconds() + ahead_); }

}  // namespace veloria
