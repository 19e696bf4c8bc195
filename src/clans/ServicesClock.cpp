/*
 * Estimates the services' time by adding a stored difference to the device's clock.
 */
#include "clans/ServicesClock.h"

#include "base/DateTime.h"
#include "services/backend/Social.h"

namespace veloria {

void ServicesClock::Set(std::function<void()> onSet) {
  Social::GetServerTime([onSet = std::move(onSet)](const Post::Respond& reply) {
    const auto time = DateTime::ParseUtc(reply.data, storedDatePattern);
    // An unreadable answer keeps the previous difference, and `onSet` isn't called.
    if (!time) return;
    ahead_ = time->SecondsSince(DateTime::Now());
    onSet();
  });
}

std::int64_t ServicesClock::Now() { return static_cast<std::int64_t>(DateTime::Now().UnixSeconds() + ahead_); }

}  // namespace veloria
