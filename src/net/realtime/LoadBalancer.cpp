/*
 * Asks a load balancer over HTTP for a server's address or an encryption key, and hands the result
 * to the caller's functions once the response has come. `GetAddress` turns a transport error, a
 * bad status and an unreadable answer alike into one text for `onError`. `GetKey` has no such
 * function, so its caller has to notice by itself that no key comes.
 */
#include "net/realtime/LoadBalancer.h"

#include <strings.h>

#include "base/Error.h"
#include "base/Json.h"
#include "base/Log.h"
#include "net/http/VelorHttpClientBridge.h"
#include "net/transport/Link.h"

namespace veloria {

namespace {

// Finds a member of a JSON record by its name in any letter case, because load balancers write their keys differently.
Json Member(const Json& record, const char* name) {
  // Gives an empty value both for a missing member and for something that isn't a record. That is
  // why calls can be nested, as in `GetKey`, without a check in between.
  if (!record.IsRecord()) return {};
  for (const auto& [key, value] : record.Members()) {
    if (strcasecmp(key.c_str(), name) == 0) return value;
  }
  return {};
}

ServerEndpoint ReadEndpoint(const std::string& body) {
  const Json data = Member(Json::Parse(body), "Data");
  if (!data.IsRecord()) throw Error("The load balancer knows no server");
  return {Member(data, "Address").As<std::string>(),
          static_cast<net::ConnectionProtocol>(Member(data, "Protocol").As<std::uint8_t>())};
}

std::string FormatTransportError(const VelorHttpClientBridge::Error& error) {
  const std::string kind = NameOf(error.errorType);
  // A timeout is told by its kind alone, even if it has a message. Other errors read "kind:
  // message".
  const bool isPlain = error.errorType == http::ErrorType::Timeout || error.message.empty();
  return isPlain ? kind : kind + ": " + error.message;
}

}  // namespace

void LoadBalancerUtil::GetAddress(const RealTimeSettings& settings, const std::string& service, bool isTest,
                                  std::function<void(const ServerEndpoint&)> onResponse,
                                  std::function<void(const std::string&)> onError) {
  // For the service "chat" with `isTest`, the path is "/v1/chat/test/get", followed by the
  // protocol as a number.
  const std::string url = settings.loadBalancerAddress + "/v1/" + service + (isTest ? "/test" : "") +
                          "/get?protocol=" + std::to_string(static_cast<int>(net::ProtocolHere(settings.protocol)));
  VelorHttpClientBridge::RequestText(
      "Get", url, {}, "", VelorHttpClientBridge::PluginTimeout,
      [=](const VelorHttpClientBridge::TextResponse& response) {
        try {
          if (response.statusCode == 200) return onResponse(ReadEndpoint(response.bodyText));
          // Only the body of a status 500 is searched for a message. Any other failure is told by
          // its bare number, such as "404".
          if (response.statusCode != 500) throw Error(std::to_string(response.statusCode));
          const Json message = Member(Json::Parse(response.bodyText), "Message");
          throw Error(message.IsText() ? message.As<std::string>() : "");
        } catch (const std::exception& error) {
          onError(error.what());
        }
      },
      [=](const VelorHttpClientBridge::Error& error) { onError(FormatTransportError(error)); });
}

void LoadBalancerUtil::GetKey(const RealTimeSettings& settings, const std::string& token,
                              std::function<void(const std::string&)> onDone) {
  VelorHttpClientBridge::RequestText(
      "Get", settings.loadBalancerAddress + "/v1/voice/key", {{"x-access-token", token}}, "",
      VelorHttpClientBridge::PluginTimeout,
      [onDone = std::move(onDone)](const VelorHttpClientBridge::TextResponse& response) {
        log::Guard("The key for voices", [&] {
          if (response.statusCode != 200) throw Error("status " + std::to_string(response.statusCode));
          onDone(Member(Member(Json::Parse(response.bodyText), "Data"), "Key").As<std::string>());
        });
      },
      [](const VelorHttpClientBridge::Error&) {});
}

}  // namespace veloria
