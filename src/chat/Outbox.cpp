/*
 * Turns each target of a chat message into a letter with a random key, sends it, and holds it
 * until a received message carries the same key. A new connection drops letters that are too old
 * and sends the rest again, while Update drops those that stay unanswered. Each change to the list
 * of letters is written to the preferences at once, so that Awake can load them in the next run.
 */
#include "chat/Outbox.h"

#include "base/DateTime.h"
#include "base/Log.h"
#include "base/Random.h"
#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(Outbox)

namespace {

constexpr const char* preference = "unsent_messages";

}  // namespace

// --- What the game's next run has to know ---

Outbox::Letter Outbox::Letter::Read(const Json& record) {
  Letter letter{.text = record["text"].As<std::string>(), .writtenAt = record["written_at"].As<std::int64_t>()};
  letter.route.receiver = record["receiver"].As<std::string>();
  if (letter.route.receiver.empty()) letter.route.channels = {record["channel"].As<std::string>()};
  letter.route.ttl = record["ttl"].As<int>();
  for (const auto& [key, value] : record["properties"].Members()) {
    letter.route.properties[key] = value.As<std::string>();
  }
  // The notice about waiting is meant for letters of the current run, so loaded ones count as
  // told.
  letter.isTold = true;
  return letter;
}

Json Outbox::Letter::ToRecord() const {
  Json properties = Json::Record();
  for (const auto& [key, value] : route.properties) properties.Set(key, value);
  return Json::Record{{"text", text},
                      {"written_at", writtenAt},
                      {"receiver", route.receiver},
                      {"channel", route.receiver.empty() ? route.channels.front() : ""},
                      {"ttl", route.ttl},
                      {"properties", properties}};
}

// Only loads the letters. They are sent in OnConnected.
void Outbox::Awake() {
  Preferences::ForEach(preference, [this](const Json& record) { letters_.push_back(Letter::Read(record)); });
}

void Outbox::Store() const {
  if (letters_.empty()) return Preferences::Delete(preference);
  Json records = Json::List();
  for (const Letter& letter : letters_) records.Add(letter.ToRecord());
  Preferences::SetString(preference, records.Write());
}

// --- Sending ---

void Outbox::Send(const ChatRoute& route, const std::string& text) {
  if (!route.receiver.empty()) {
    Keep({.receiver = route.receiver, .ttl = route.ttl, .properties = route.properties}, text);
  }
  for (const std::string& channel : route.channels) {
    Keep({.channels = {channel}, .ttl = route.ttl, .properties = route.properties}, text);
  }
  // Comes after Keep, because TellOfWait looks for letters that the player hasn't been told about.
  // A receiver and two channels make three letters, but one notice.
  if (!RevavIzodaroChat::Get().CanChat()) TellOfWait();
}

void Outbox::Keep(ChatRoute route, const std::string& text) {
  // The key is made once per letter and stays the same when the letter is sent again, so
  // RemoveDelivered can match whichever copy comes back.
  route.properties[net::repeatKey] = NewRandomId();
  SendNow(letters_.emplace_back(
      Letter{.route = std::move(route), .text = text, .writtenAt = DateTime::Now().Milliseconds()}));
  Store();
}

void Outbox::SendNow(Letter& letter) {
  const ChatRoute& route = letter.route;
  RevavIzodaroChat& service = RevavIzodaroChat::Get();
  // Set even if the service can't send yet, because Update measures the wait for an answer from
  // here.
  letter.sentAt = Time::Now();
  if (!service.IsInitialized()) return;
  log::Guard("Cant Send Msg", [&] {
    if (route.receiver.empty()) {
      service.PublishMessage(route.channels.front(), letter.text, route.ttl, route.properties);
    } else {
      service.SendPrivateMessage(route.receiver, letter.text, route.ttl, route.properties);
    }
  });
}

void Outbox::RemoveDelivered(const chat::Properties& properties) {
  const auto key = properties.find(net::repeatKey);
  if (key == properties.end()) return;
  // Each letter needs the key, since `at` throws without it. Keep adds it, and ToRecord saves it
  // with the other properties.
  const auto isIt = [&](const Letter& letter) { return letter.route.properties.at(net::repeatKey) == key->second; };
  if (std::erase_if(letters_, isIt) > 0) Store();
}

void Outbox::OnConnected() {
  // Deletes unconfirmed chat messages that have become too old. The server may have forgotten by now that it has
  // already published them, and would publish them a second time.
  DropLost([now = DateTime::Now().Milliseconds()](const Letter& letter) {
    constexpr std::int64_t minute = 60'000;
    // The ttl counts minutes: with 5, a letter is dropped once 300,000 milliseconds have passed.
    // This uses writtenAt because it is saved across runs, unlike sentAt.
    return now - letter.writtenAt >= letter.route.ttl * minute;
  });
  for (Letter& letter : letters_) SendNow(letter);
}

void Outbox::OnLocalChatClientStateChanged(net::PlayerState playerState) {
  if (playerState != net::PlayerState::Connected) return TellOfWait();
  // All unconfirmed chat messages are sent again after a new connection, so the time limit for their confirmation
  // starts again.
  for (Letter& letter : letters_) letter.sentAt = Time::Now();
}

void Outbox::TellOfWait() {
  bool isNews = false;
  // `|=` doesn't stop early, so every letter is marked as told and later calls stay silent about
  // it.
  for (Letter& letter : letters_) isNews |= !std::exchange(letter.isTold, true);
  if (!isNews) return;
  Tell({.fa = "ارتباط ضعیف است. پیام شما پس از اتصال دوباره فرستاده "
              "می‌شود.",
        .en = "The connection is weak. Your message will be sent when it is back."});
}

// Deletes chat messages that the server hasn't confirmed for a long time despite a working connection. The server has
// refused them, which it does without an answer.
void Outbox::Update() {
  constexpr double longestAnswer = 20;
  // Without a working connection no answer can come, so the wait isn't judged.
  if (letters_.empty() || !RevavIzodaroChat::Get().CanChat()) return;
  DropLost([](const Letter& letter) { return Time::Now() - letter.sentAt > longestAnswer; });
}

// Gives one notice however many letters are dropped, and writes nothing if none are.
void Outbox::DropLost(const std::function<bool(const Letter&)>& isLost) {
  if (std::erase_if(letters_, isLost) == 0) return;
  Store();
  Tell({.fa = "پیام شما فرستاده نشد", .en = "Your message wasn't sent"});
}

}  // namespace veloria
