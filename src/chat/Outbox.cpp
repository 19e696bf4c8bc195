#include "chat/Outbox.h"

#include "base/Log.h"
#include "base/Random.h"
#include "engine/World.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(Outbox)

void Outbox::Send(const ChatRoute& route, const std::string& text) {
  if (!route.receiver.empty()) {
    Keep({.receiver = route.receiver, .ttl = route.ttl, .properties = route.properties}, text);
  }
  for (const std::string& channel : route.channels) {
    Keep({.channels = {channel}, .ttl = route.ttl, .properties = route.properties}, text);
  }
  if (!RevavIzodaroChat::Get().CanChat()) TellOfWait();
}

void Outbox::Keep(ChatRoute route, const std::string& text) {
  route.properties[net::repeatKey] = NewRandomId();
  SendNow(letters_.emplace_back(Letter{std::move(route), text}));
}

void Outbox::SendNow(Letter& letter) {
  const ChatRoute& route = letter.route;
  RevavIzodaroChat& service = RevavIzodaroChat::Get();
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

void Outbox::Forget(const chat::Properties& properties) {
  const auto key = properties.find(net::repeatKey);
  if (key == properties.end()) return;
  std::erase_if(letters_,
                [&](const Letter& letter) { return letter.route.properties.at(net::repeatKey) == key->second; });
}

void Outbox::OnConnected() {
  for (Letter& letter : letters_) SendNow(letter);
}

void Outbox::OnLocalChatClientStateChanged(net::PlayerState playerState) {
  if (playerState != net::PlayerState::Connected) TellOfWait();
}

void Outbox::TellOfWait() {
  bool isNews = false;
  for (Letter& letter : letters_) isNews |= !std::exchange(letter.isTold, true);
  if (!isNews) return;
  Tell({.fa = "ارتباط ضعیف است. پیام شما پس از اتصال دوباره فرستاده "
              "می‌شود.",
        .en = "The connection is weak. Your message will be sent when it is back."});
}

// A link that is still there after so long has brought the message, and the service says nothing to what it refuses.
void Outbox::Update() {
  constexpr double longestAnswer = 20;
  if (letters_.empty() || !RevavIzodaroChat::Get().CanChat()) return;
  const auto isRefused = [](const Letter& letter) { return Time::Now() - letter.sentAt > longestAnswer; };
  if (std::erase_if(letters_, isRefused) == 0) return;
  Tell({.fa = "پیام شما فرستاده نشد", .en = "Your message wasn't sent"});
}

}  // namespace veloria
