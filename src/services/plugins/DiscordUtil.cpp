#include "services/plugins/DiscordUtil.h"

#include <deque>

#include "base/DateTime.h"
#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "player/OwnId.h"
#include "services/backend/VelorServices.h"
#include "services/http/VelorHttpClientBehaviour.h"

namespace veloria {

namespace {

constexpr http::Duration pause{100};

// The messages to the developers' chat that wait to be sent. The first one is removed only when the pause after sending
// it is over.
std::deque<std::string> messagesQueue;

void SendNext() {
  VelorHttpClientBehaviour* behaviour = VelorHttpClientBehaviour::Ensure();
  if (!behaviour) return messagesQueue.clear();
  http::Request request{.method = http::Method::Post,
                        .url = VelorServices::Setting().webhookLink,
                        .body = "content=" + http::Escape(messagesQueue.front()),
                        .contentType = "application/x-www-form-urlencoded"};
  // Sends the message by the HTTP client that writes no logs, because anybody who knows the channel's address can write
  // to the channel.
  behaviour->Current().Send(std::move(request), [](const http::Reply& reply) {
    if (reply.error != http::ErrorType::None || reply.status >= 400) {
      log::Warning("Discord WebNook failed to send==> \n" + messagesQueue.front());
    }
    VelorHttpClientBehaviour* sender = VelorHttpClientBehaviour::Ensure();
    if (!sender) return messagesQueue.clear();
    sender->Current().After(pause, [] {
      messagesQueue.pop_front();
      if (!messagesQueue.empty()) SendNext();
    });
  });
}

}  // namespace

void DiscordUtil::SendDiscordMessage(const std::string& message, std::string playerId, std::string playerName) {
  if (VelorServices::Setting().webhookLink.empty()) return;
  const std::string localPlayer = OwnId();
  if (playerId.empty()) {
    playerId = localPlayer.empty() ? "NoId" : localPlayer;
    playerName = Preferences::GetString("name", "NoName");
  }
  messagesQueue.push_back("Local Player Id: " + localPlayer + "\nPlayer Name: " + playerName +
                          "\nPlayer ID: " + playerId + "\n" + DateTime::Now().FormatUtc(storedDatePattern) +
                          "\n-_-_-_-_-_-_-_-_-_-_-_-\n" + message + "\n=_=_=_=_=_=_=_=_=_=_=_=_=");
  if (messagesQueue.size() == 1) SendNext();
}

}  // namespace veloria
