#pragma once

#include "tests/server/Fixture.h"

namespace veloria::server {

// A player in a test of the server, who is signed in and can send requests.
class Player : public Client {
 public:
  Player(Services& services, const std::string& device) : Client(services.Address("api")), id(SignIn(device)) {}

  Answer Get(const std::string& path) { return Send("GET", path); }
  Answer Put(const std::string& path, Json::Record fields) {
    return Send("PUT", path, Json(std::move(fields)).Write());
  }
  Answer Post(const std::string& path, Json::Record fields) {
    return Send("POST", path, Json(std::move(fields)).Write());
  }
  Json Read(const std::string& path) { return Json::Parse(Get(path).Data()); }

  void Befriend(Player& other) {
    Post("sendFirendRequest/", {{"friend_id", other.id}});
    other.Put("actionFirendRequest/", {{"friend_id", id}, {"action", "accept"}});
  }

  // Uploads the player's saved game (`record`), and the profile that other players can see (`exposed`).
  Json Upload(const Json::Record& record, const Json::Record& exposed) {
    return Json::Parse(
        Put("profile/", {{"data", Json(record).Write()}, {"exposed_data", Json(exposed).Write()}}).Data());
  }

  const std::string id;
};

}  // namespace veloria::server
