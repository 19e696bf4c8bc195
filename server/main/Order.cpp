#include "server/main/Order.h"

#include <sys/stat.h>

#include <boost/asio/ip/tcp.hpp>
#include <fstream>
#include <iostream>
#include <sstream>

#include "base/FolderLock.h"
#include "server/api/OwnersOrders.h"
#include "server/configuration/Records.h"

namespace veloria::server {

namespace {

// The port of the services that run with this data folder. Throws Error if there are none: another program may have
// their port by now, and must not get the owner's key.
std::string PortOf(const std::filesystem::path& folder) {
  const std::filesystem::path ready = folder / "ready";
  if (std::filesystem::exists(ready)) {
    try {
      const FolderLock isFree(folder);
    } catch (const FolderTaken&) {
      const std::string address = configuration::ReadFile(ready)["config"].As<std::string>();
      const std::size_t port = address.rfind(':') + 1;
      return address.substr(port, address.find('/', port) - port);
    }
  }
  throw Error("The game isn't open here. Orders need it to run with " + std::filesystem::absolute(folder).string());
}

// Asks the services, and returns the status of their answer, whose text goes into `text`.
int Ask(const std::string& port, const Order& order, const std::string& key, std::string& text) {
  boost::asio::ip::tcp::iostream link;
  link.expires_after(std::chrono::seconds(20));
  link.connect("127.0.0.1", port);
  link << "POST /owner/" << order.name << " HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: close\r\nX-Owner: " << key
       << "\r\nContent-Length: " << order.player.size() << "\r\n\r\n"
       << order.player << std::flush;
  std::string protocol, line;
  int status = 0;
  link >> protocol >> status;
  while (std::getline(link, line) && line != "\r") {
  }
  std::ostringstream body;
  body << link.rdbuf();
  text = body.str();
  if (status == 0) throw Error("The game doesn't answer");
  return status;
}

// Writes a moderator into the owner's settings, so that they stay one after a restart or an update.
void Keep(const std::string& moderator, const std::filesystem::path& folder) {
  const std::filesystem::path file = folder / "settings.json", draft = folder / "settings.json.new";
  Json settings = std::filesystem::exists(file) ? configuration::ReadFile(file) : Json(Json::Record());
  Json& moderators = settings.FindOrAdd("chat_admins");
  if (moderators.IsNull()) moderators = Json::List();
  if (std::ranges::find(moderators.Entries(), Json(moderator)) != moderators.Entries().end()) return;
  moderators.Add(moderator);
  const bool isWritten = (std::ofstream(draft) << settings.Write() << "\n").flush().good();
  // The services have a user of their own, who has to read the file.
  if (!isWritten || chmod(draft.c_str(), 0644) != 0) throw Error("Cannot write " + draft.string());
  std::filesystem::rename(draft, file);
}

}  // namespace

int Give(const Order& order, const Options& options) {
  const bool isAppointment = order.name == "moderator";
  if (isAppointment && !std::filesystem::is_directory(options.ofOwner)) {
    throw Error("Moderators are kept in the folder --owner, which isn't there");
  }
  const std::string port = PortOf(options.data);
  std::string answer;
  const int status = Ask(port, order, OwnersKey(Secrets(options.data / "secret.key", false)), answer);
  if (status == 200 && isAppointment) Keep(order.player, options.ofOwner);
  (status == 200 ? std::cout : std::cerr) << answer;
  return status == 200 ? 0 : 1;
}

}  // namespace veloria::server
