#include "games/online/core/ConfigDataUtil.h"

#include "base/Error.h"
#include "base/Json.h"
#include "base/Log.h"
#include "engine/World.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "games/maps/OnlineDoor.h"
#include "services/backend/VelorServices.h"

namespace veloria {

namespace {

constexpr int appVersion = 26;

// A load balancer tells clients which server they should use. This table gives, for a word in the server's id, the
// preference with the address of its load balancer. The first word that fits counts.
constexpr std::pair<std::string_view, std::string_view> balancers[] = {
    {"REALTIME", "VN_HOKM_URL"},       {"HOKM", "VN_HOKM_URL"},     {"FOURSTONES", "VN_FOURSTONES_URL"},
    {"SEVEN_UNO", "VN_SEVEN_UNO_URL"}, {"DUEL", "VN_DUEL_URL"},     {"EVENT", "VN_EVENT_URL"},
    {"DARO", "VN_DARO_URL"},           {"MAFIA", "VN_MAFIA_URL"},   {"BINGO", "VN_BINGO_URL"},
    {"LUDO", "VN_LUDO_URL"},           {"DOMINO", "VN_DOMINO_URL"}, {"SHELEM", "VN_SHELEM_URL"},
};

std::vector<std::string> AddressesIn(const std::string& preference) {
  std::vector<std::string> addresses;
  const std::string text = Preferences::GetString(preference);
  for (std::size_t begin = 0; begin < text.size();) {
    const std::size_t comma = std::min(text.find(',', begin), text.size());
    if (comma > begin) addresses.push_back(text.substr(begin, comma - begin));
    begin = comma + 1;
  }
  return addresses;
}

// Chooses one of the server's addresses at random. The last address of the list is only used if there is no other.
const std::string& Draw(const std::vector<std::string>& addresses) {
  if (addresses.empty()) throw Error("There is no address to choose from");
  return addresses[static_cast<std::size_t>(World::Get().random.Range(0, static_cast<int>(addresses.size()) - 1))];
}

// Sets the options of a connection that don't depend on whether a load balancer is used.
void Prepare(RealTimeSettings& settings) {
  settings.loadBalancerAddress = ConfigDataUtil::GetLoadBalancerAddress("REALTIME");
  settings.appToken = VelorServices::Setting().productToken;
  settings.appVersion = appVersion;
  if (!Application::IsDebug()) settings.logType = net::LogType::None;
  const int protocol = Preferences::GetInt("VN_PROTOCOL");
  const bool isKnown = protocol >= static_cast<int>(net::ConnectionProtocol::Tcp) &&
                       protocol <= static_cast<int>(net::ConnectionProtocol::Kcp);
  settings.protocol = isKnown ? static_cast<net::ConnectionProtocol>(protocol) : net::ConnectionProtocol::TcpSecure;
}

void UseAddress(RealTimeSettings& settings, const std::string& address) {
  const std::size_t colon = address.find(':');
  if (colon == address.npos) throw Error("The address " + address + " names no port");
  settings.useLoadBalancer = false;
  settings.enableTest = false;  // connects to the given address even if the developer has chosen the test server
  settings.serverPort = Json(address.substr(colon + 1)).As<std::uint16_t>();
  settings.serverAddress = address.substr(0, colon);
}

}  // namespace

std::string ConfigDataUtil::GetLoadBalancerAddress(const std::string& serverId) {
  for (const auto& [word, preference] : balancers) {
    if (serverId.find(word) != serverId.npos) return Preferences::GetString(preference);
  }
  log::Error("Cant Find LoadBalancerAddress For ServerID [" + serverId + "]");
  return {};
}

std::vector<std::string> ConfigDataUtil::GetAddresses(const std::string& serverId) {
  std::vector<std::string> addresses = AddressesIn(serverId);
  if (addresses.empty()) log::Error("Server Id [" + serverId + "] Address NotFound!");
  return addresses;
}

std::string ConfigDataUtil::GetRandomVoiceAddress() { return Draw(AddressesIn("VOICE_ADDRESSES")); }

std::string ConfigDataUtil::GetVoiceAddress(const std::string& ofRoom) {
  const std::vector<std::string> own = AddressesIn("VOICE_ADDRESSES");
  const std::string port = ofRoom.substr(std::min(ofRoom.find(':'), ofRoom.size()));
  auto found = std::ranges::find(own, ofRoom);
  if (found == own.end()) {
    found = std::ranges::find_if(own, [&](const auto& address) { return address.ends_with(port); });
  }
  if (found == own.end()) found = own.begin();
  return own.empty() ? std::string() : *found;
}

void ConfigDataUtil::UseVoiceServer(RealTimeSettings& settings, const std::string& address) {
  Prepare(settings);
  UseAddress(settings, address);
  settings.protocol = net::ConnectionProtocol::Enet;
}

void ConfigDataUtil::UseLoadBalancer(RealTimeSettings& settings, const std::string& serverId) {
  Prepare(settings);
  settings.useLoadBalancer = true;
  settings.enableTest = OnlineDoor::isTest;
  settings.loadBalancerAddress = GetLoadBalancerAddress(serverId);
}

void ConfigDataUtil::UseFixedAddress(RealTimeSettings& settings, const std::string& serverId) {
  const std::string address = Draw(GetAddresses(serverId));
  log::Info("RealTime Config Reset To " + address);
  UseAddress(settings, address);
  Prepare(settings);
}

}  // namespace veloria
