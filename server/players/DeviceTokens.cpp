/*
 * Issues and checks the tokens that let a device use an additional service. Both directions go
 * through Sign: a token is checked by building it again from its player and end and comparing the
 * two texts. The signature also covers the service and the device stored for the player, though
 * neither stands in the token, so a token for one service fails at another.
 */
#include "server/players/DeviceTokens.h"

#include "server/core/Refusal.h"
#include "server/players/Players.h"

namespace veloria::server::players {

namespace {

std::string Sign(Core& core, const std::string& service, const std::string& player, const std::string& end) {
  const Json device = core.database.First("SELECT device FROM players WHERE id = ?", {player}).GetChecked("device", "");
  return player + "." + end + "." +
         core.secrets.Fingerprint(service + " " + player + " " + end + " " + device.As<std::string>());
}

}  // namespace

std::string RegisterDevice(Core& core, const std::string& service, const Json& registration) {
  const std::string player = registration.GetChecked("client_id", "");
  const std::string device = core.secrets.Fingerprint(registration.GetChecked("device_id", ""));
  const int days = registration.GetChecked("expired_at", 0);
  if (days < 1 || days > 365) throw Refusal(400, "expired_at must be 1 to 365 days");
  if (core.database.First("SELECT 1 FROM players WHERE id = ? AND device = ?", {player, device}).IsNull()) {
    throw Refusal(403, "The device does not belong to this client");
  }
  // At most 365 * 86400 = 31536000 seconds are added, which fits an int.
  return Sign(core, service, player, std::to_string(core.Now() + days * 24 * 3600));
}

std::string OfDeviceToken(Core& core, const std::string& service, const std::string& token) {
  const std::size_t first = token.find('.');
  const std::size_t second = token.find('.', first + 1);
  if (first != token.npos && second != token.npos) {
    const std::string player = token.substr(0, first);
    const std::string end = token.substr(first + 1, second - first - 1);
    // The signature is compared first, so stoll only sees an end that was signed here, not
    // arbitrary text that could make it throw.
    if (token == Sign(core, service, player, end) && std::stoll(end) > core.Now()) return player;
  }
  throw Refusal(401, "The token does not hold");
}

}  // namespace veloria::server::players
