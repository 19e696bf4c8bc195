#pragma once

#include <map>

#include "base/Json.h"
#include "services/backend/VelorServices.h"
#include "tests/MainScene.h"
#include "tests/http/ScriptedServer.h"

namespace veloria {

// The main scene with a back end that gives the same answer to every request, as a success or a failure.
class WithBackend : public MainScene {
 protected:
  WithBackend() {
    Preferences::SetString("client_id", "me");
    Application::SetReachable(true);
    VelorServices::Setting() = VelorServicesSetting::Load();
    VelorServices::Setting().onlineUrl = server.Url("/");
  }

  // How many of the requests so far contain this word.
  std::ptrdiff_t Count(std::string_view word) const {
    const auto requests = server.Requests();
    return std::ranges::count_if(requests, [&](const auto& request) {
      return request.path.find(word) != std::string::npos || request.body.find(word) != std::string::npos;
    });
  }

  std::string answer = "ok";
  std::map<std::string, int> statuses;  // the status of requests that fail, by their path
  ScriptedServer server{[this](const auto& request, auto& line) {
    const auto failure = statuses.find(request.path);
    line.Answer(failure == statuses.end() ? 200 : failure->second, Json(Json::Record{{"data", answer}}).Write());
  }};
};

}  // namespace veloria
