#pragma once

#include <map>

#include "base/Json.h"
#include "services/backend/VelorServices.h"
#include "tests/MainScene.h"
#include "tests/net/http/ScriptedServer.h"

namespace veloria {

// Base class for tests in the game's main scene, with a server that answers every request with the same text.
class WithBackend : public MainScene {
 protected:
  WithBackend() {
    Preferences::SetString("client_id", "me");
    Application::SetReachable(true);
    VelorServices::Setting() = VelorServicesSetting::Load();
    VelorServices::Setting().onlineUrl = server.Url("/");
  }

  // Counts the requests that contain this word in their address or their content.
  std::ptrdiff_t Count(std::string_view word) const {
    const auto requests = server.Requests();
    return std::ranges::count_if(requests, [&](const auto& request) {
      return request.path.find(word) != std::string::npos || request.body.find(word) != std::string::npos;
    });
  }

  std::string answer = "ok";
  // For addresses at which requests must fail: the error status that the server answers.
  std::map<std::string, int> statuses;
  ScriptedServer server{[this](const auto& request, auto& line) {
    const auto failure = statuses.find(request.path);
    line.Answer(failure == statuses.end() ? 200 : failure->second, Json(Json::Record{{"data", answer}}).Write());
  }};
};

}  // namespace veloria
