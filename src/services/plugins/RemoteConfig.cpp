#include "services/plugins/RemoteConfig.h"

#include <charconv>

#include "base/Error.h"
#include "base/KnownHost.h"
#include "base/Log.h"
#include "base/WebAddress.h"
#include "engine/platform/Application.h"
#include "net/http/VelorHttpClientBridge.h"
#include "server/configuration/Configuration.h"
#include "server/configuration/Records.h"
#include "services/backend/VelorServices.h"

namespace veloria {

namespace {

constexpr int standardPort = 8640;

// The address of the game's servers, as it was given to the program. The servers print a complete address, such as
// "http://192.168.1.5:8640/config", but people may simply type "192.168.1.5".
struct Place {
  explicit Place(const std::string& told) : config(told) {
    if (told.empty()) return;
    const std::size_t begin = IsWebAddress(told) ? told.find("://") + 3 : 0;
    const std::size_t end = std::min(told.find('/', begin), told.size());
    host = told.substr(begin, end - begin);
    if (const std::size_t colon = host.rfind(':'); colon != host.npos && !host.ends_with(']')) {
      std::from_chars(host.data() + colon + 1, host.data() + host.size(), port);
      host.resize(colon);
    }
    const std::string path = told.size() > end + 1 ? told.substr(end) : "/config";
    const bool isWhole = begin > 0 && told.ends_with(path);
    if (!isWhole) config = host + ":" + std::to_string(port) + path;
    // Requests to other machines are encrypted, even if the address says otherwise.
    const std::string scheme = !IsThisMachine(HostOf(told)) ? "https://"
                               : begin > 0                  ? told.substr(0, begin)
                                                            : "http://";
    config = scheme + config.substr(isWhole ? begin : 0);
  }

  std::string config;
  std::string host = "127.0.0.1";
  int port = standardPort;
};

// Adapts a text from the list of server addresses that is shipped with the game. Its addresses name the local machine
// (127.0.0.1), and are replaced by the host and port in `place`.
std::string At(const Place& place, std::string text) {
  constexpr std::string_view here = "127.0.0.1:";
  for (std::size_t at = text.find(here); at != text.npos; at = text.find(here, at + 1)) {
    const std::size_t digits = at + here.size();
    const std::size_t end = std::min(text.find_first_not_of("0123456789", digits), text.size());
    // The servers use consecutive ports. If the first server has another port than usual, the ports of all others are
    // shifted by the same amount.
    const int port = std::stoi(text.substr(digits, end - digits)) - standardPort + place.port;
    text.replace(at, end - at, place.host + ":" + std::to_string(port));
  }
  return text;
}

RemoteConfig Read(const VelorHttpClientBridge::TextResponse& response) {
  if (response.statusCode != 200) throw Error("status " + std::to_string(response.statusCode));
  const Json reply = Json::Parse(response.bodyText);
  const Json& data = reply["data"];
  Json properties = Json::Record();
  for (const auto& [key, value] : data["properties"].Members()) properties.Set(key, value.As<std::string>());
  return {data["version"].As<std::string>(), std::move(properties)};
}

}  // namespace

void RevavIzodaroRemoteConfig::Get(std::function<void(const RemoteConfig&)> onRemoteConfigs,
                                   std::function<void(const std::string&)> onError) {
  const Place place(Application::ServicesAddress());
  KnownHost::Visit(place.config, Application::DataFolder() + "/hosts");
  const auto deliverLocal = [=](const std::string& reason, http::ErrorType error = {}) {
    log::Warning("Remote configuration: " + reason + "; the game's own is used");
    try {
      if (onRemoteConfigs) onRemoteConfigs({RemoteConfig::local, DefaultConfig(), error});
    } catch (const std::exception& error) {
      log::Error(std::string("Local configuration: ") + error.what());
      if (onError) onError(error.what());
    }
  };
  VelorHttpClientBridge::RequestText(
      "Get", place.config + "/v1/client/get",
      {{"x-access-token", VelorServices::Setting().productToken}, {"x-version", Application::Version()}}, "",
      VelorHttpClientBridge::PluginTimeout,
      [=](const auto& response) {
        try {
          const RemoteConfig config = Read(response);
          if (onRemoteConfigs) onRemoteConfigs(config);
        } catch (const std::exception& error) {
          deliverLocal(error.what());
        }
      },
      [=](const auto& error) { deliverLocal(error.message, error.errorType); });
}

Json RevavIzodaroRemoteConfig::DefaultConfig() {
  static const Json table = configuration::ReadFile(configuration::Folder() / "startup.json");
  const Place place(Application::ServicesAddress());
  Json moved = Json::Record();
  for (const auto& [key, value] : table.Members()) moved.Set(key, At(place, value.As<std::string>()));
  return moved;
}

bool RevavIzodaroRemoteConfig::IsSamePlace(const std::string& one, const std::string& other) {
  return Place(one).config == Place(other).config;
}

}  // namespace veloria
