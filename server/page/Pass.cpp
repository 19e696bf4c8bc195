/*
 * Packs a device's id into a sealed text and reads it back, with nothing stored between the two
 * calls. MakePass seals the id, the address and an end time under a key made from a fresh salt,
 * and puts the salt in front unsealed. DeviceOf cuts the salt off, makes the same key again, and
 * then checks address and time.
 */
#include "server/page/Pass.h"

#include "base/Encoding.h"
#include "base/Error.h"
#include "net/transport/DatagramKey.h"

namespace veloria::server {

namespace {

using net::DatagramKey;

constexpr std::int64_t validFor = 2 * 24 * 3600;  // in seconds
// Must be the length of what NewToken returns, since DeviceOf cuts the pass at this point.
constexpr std::size_t saltSize = 64;

// Each pass is encrypted with a key of its own, which the services make anew from the salt before it.
std::string KeyFor(const Core& core, const std::string& salt) {
  return EncodeBase64(core.secrets.Fingerprint("pass " + salt).substr(0, 36));
}

}  // namespace

std::string MakePass(const Core& core, const std::string& device, const std::string& from) {
  const Json content = Json::Record{{"device", device}, {"from", from}, {"until", core.Now() + validFor}};
  const std::string text = content.Write(), salt = Secrets::NewToken();
  const net::Bytes sealed =
      DatagramKey(KeyFor(core, salt), DatagramKey::Side::Server).Seal(net::Bytes(text.begin(), text.end()));
  return salt + EncodeBase64(std::string(sealed.begin(), sealed.end()));
}

std::string DeviceOf(const Core& core, const std::string& pass, const std::string& from) {
  // A pass shorter than the salt leaves an empty sealed part, as substr accepts a start at the
  // very end.
  const std::string salt = pass.substr(0, saltSize), sealed = DecodeBase64(pass.substr(salt.size()));
  const net::Bytes text =
      DatagramKey(KeyFor(core, salt), DatagramKey::Side::Client).Open(net::Bytes(sealed.begin(), sealed.end()));
  const Json content = Json::Parse(std::string(text.begin(), text.end()));
  if (content["from"] != Json(from) || content["until"].As<std::int64_t>() < core.Now()) {
    throw Error("The pass belongs to somebody else, or is over");
  }
  return content["device"].As<std::string>();
}

}  // namespace veloria::server
