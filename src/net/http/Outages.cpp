/*
 * Keeps one set of silent hosts for the whole process. NoteReply adds and removes hosts, while Has
 * and FailureLevel only read the set.
 */
#include "net/http/Outages.h"

#include <set>

namespace veloria::http {

namespace {

std::set<std::string, std::less<>>& SilentHosts() {
  static std::set<std::string, std::less<>> hosts;
  return hosts;
}

}  // namespace

bool IsSilence(ErrorType error) {
  return error == ErrorType::DnsFailure || error == ErrorType::Timeout || error == ErrorType::ConnectionFailure ||
         error == ErrorType::TlsFailure;
}

void Outages::NoteReply(const std::string& url, const Reply& reply) {
  const std::string host = HostOf(url);
  // Only a success removes a host. Errors other than silence leave the set as it is. `insert`
  // reports true just for a new host, which limits the warning to one per outage.
  if (reply.error == ErrorType::None) {
    SilentHosts().erase(host);
  } else if (IsSilence(reply.error) && SilentHosts().insert(host).second) {
    log::Warning("No answer from " + host + " (" + (reply.message.empty() ? NameOf(reply.error) : reply.message) +
                 "). Is it running, and does its firewall let others in? The game goes on trying.");
  }
}

bool Outages::Has(const std::string& host) { return SilentHosts().contains(host); }

// One silent host is enough to lower the level for failures at every host.
log::Level FailureLevel() { return SilentHosts().empty() ? log::Level::Warning : log::Level::Info; }

}  // namespace veloria::http
