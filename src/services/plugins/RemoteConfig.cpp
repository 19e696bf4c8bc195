#include "services/plugins/RemoteConfig.h"

#include "base/Error.h"
#include "base/Log.h"
#include "engine/platform/Application.h"
#include "http/VelorHttpClientBridge.h"
#include "server/configuration/Configuration.h"
#include "server/configuration/Records.h"
#include "services/backend/VelorServices.h"

namespace veloria {

namespace {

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
  const auto deliverLocal = [=](const std::string& reason) {
    log::Warning("Remote configuration: " + reason + "; the game's own is used");
    try {
      if (onRemoteConfigs) onRemoteConfigs({RemoteConfig::local, DefaultConfig()});
    } catch (const std::exception& error) {
      log::Error(std::string("Local configuration: ") + error.what());
      if (onError) onError(error.what());
    }
  };
  VelorHttpClientBridge::RequestText(
      "Get", Application::ServicesAddress() + "/v1/client/get",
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
      [=](const auto& error) { deliverLocal(error.message); });
}

const Json& RevavIzodaroRemoteConfig::DefaultConfig() {
  static const Json table = configuration::ReadFile(configuration::Folder() / "startup.json");
  return table;
}

}  // namespace veloria
