/*
 * Converts pinned notices to and from the form in which they are sent: an envelope with type,
 * message and state, whose payload is the content as Base64-encoded JSON. Read and Write mirror
 * each other, while Make stamps a new notice with its creation time.
 */
#include "chat/pins/PinData.h"

#include <chrono>

#include "base/DateTime.h"
#include "base/Encoding.h"

namespace veloria {

// Type and payload are required. A missing message becomes empty, and a missing state makes the
// notice inactive.
PinData PinData::Read(const Json& envelope) {
  PinData pin{.type = static_cast<PinType>(envelope["type"].As<int>()),
              .message = envelope.GetOr("message", std::string()),
              .isActive = envelope.GetOr("state", 0) == 1,
              .content = Json::Parse(DecodeBase64(envelope["payload"].As<std::string>()))};
  pin.content.Members();
  return pin;
}

PinData PinData::Make(PinType type, Json::Record content) {
  const DateTime now = DateTime::Now();
  // Writes when the notice was pinned, as local time with its difference from Greenwich time, such as "+03:30".
  const DateTime::Fields local = now.Local();
  const std::chrono::sys_days day = std::chrono::year(local.year) / local.month / local.day;
  // Counts the local clock time as if it were Greenwich time, so that its distance from the real
  // time is the offset. Local 15:30 at 12:00 Greenwich time gives 12600 seconds, or 210 minutes:
  // "+03:30".
  const auto seconds =
      std::chrono::sys_seconds(day).time_since_epoch().count() + local.hour * 3600 + local.minute * 60 + local.second;
  const auto minutes = (seconds - now.Milliseconds() / 1000) / 60;
  const auto two = [](std::int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  // The sign is written separately and the rest uses the absolute value, so -210 minutes becomes
  // "-03:30".
  const std::string offset =
      (minutes < 0 ? "-" : "+") + two(std::abs(minutes) / 60) + ":" + two(std::abs(minutes) % 60);
  content.emplace_back("created_at", now.Format("yyyy-MM-ddTHH:mm:ss") + offset);
  return {.type = type, .content = Json(std::move(content))};
}

std::string PinData::Payload() const { return EncodeBase64(content.Write()); }

std::string PinData::Write() const {
  return Json(Json::Record{{"type", static_cast<int>(type)},
                           {"payload", Payload()},
                           {"message", message},
                           {"state", isActive ? 1 : 0}})
      .Write();
}

}  // namespace veloria
