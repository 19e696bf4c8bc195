#include <fcntl.h>
#include <malloc.h>
#include <sys/file.h>
#include <sys/stat.h>

#include <csignal>
#include <fstream>
#include <iostream>

#include "base/Error.h"
#include "base/FolderLock.h"
#include "base/LastingFault.h"
#include "base/SharedTime.h"
#include "server/Services.h"
#include "server/core/LogFile.h"
#include "server/main/Order.h"
#include "server/main/Revival.h"
#include "server/realtime/RealTime.h"

namespace {

constexpr const char* usage =
    "veloria-services [--port N] [--data DIR] [--bind ADDRESS] [--page DIR] [--clock-offset SECONDS] [--shared-time FILE]\n"
    "    [--players FILE] [--host FILE] [--homes FILE] [--host-port N] [--house FILE] [--owner DIR] [--people] [--revive]\n"
    "    [--match-server] [--testable]\n"
    "  --port          the port to answer on, followed by those of rooms, chat and voices; 0 takes free ones (8640)\n"
    "  --data          the folder for everything that must last (data)\n"
    "  --bind          the address to listen on; 0.0.0.0 lets all play who reach this machine (127.0.0.1)\n"
    "  --page          the folder with the game as a web page, which phones find at /play/ (what tools/build web small makes)\n"
    "  --clock-offset  seconds by which the services' clock is ahead (0)\n"
    "  --shared-time   a driver's file, by whose time connections and rooms live\n"
    "  --players       a file that every running game holds a lock on; the services end after the last one, but not\n"
    "                  while a table keeps a seat for somebody\n"
    "  --host          a file on which ./host holds a lock; meanwhile all may play who reach this machine\n"
    "  --homes         a file with a link for friends in other homes, who may come by it while ./host holds a lock on the\n"
    "                  file; the word \"all\" behind the link tells that it works in this machine's own network, too\n"
    "  --host-port     as --port, but for them (8640)\n"
    "  --house         a file with a link such as https://play.example.org, by which everybody may come, or\n"
    "                  https://play.example.org/KEY for friends; a web server on this machine leads them to the fifth port\n"
    "                  after --host-port\n"
    "  --owner         the folder of whoever keeps order in a house for strangers. Its file settings.json replaces members\n"
    "                  of \"data\" in server/data/application.json, and no update replaces the file\n"
    "  --reports       shows whom players have reported to the services that run with this --data, and what was said\n"
    "  --ban ID        closes a player's account there, and takes their public messages away; --unban ID opens it again\n"
    "  --moderator ID  lets a player keep order there, and notes them in the folder --owner\n"
    "  --people        lets computer players live here, who greet newcomers and sit down with them\n"
    "  --revive        starts the services again, on the same ports, whenever they have died\n"
    "  --match-server  runs the server of tables at which every game plays for itself, on the port after the voices'\n"
    "  --testable      lets tests plan answers by POST /test/answers\n";

// A file on which other programs hold a lock for as long as they want something of these services.
class Wish {
 public:
  void Watch(const std::string& path) {
    file_ = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file_ < 0) throw veloria::Error("Cannot open " + path);
    path_ = path;
  }
  bool IsWatched() const { return file_ >= 0; }
  // Takes the lock if nobody else holds it any more. Whoever comes then has to wait until `Release`, or until this
  // process has ended.
  bool Take() const { return flock(file_, LOCK_EX | LOCK_NB) == 0; }
  void Release() const { flock(file_, LOCK_UN); }
  // Whether anybody has it now.
  bool IsThere() const {
    const bool isThere = IsWatched() && !Take();
    if (!isThere) Release();
    return isThere;
  }
  // What whoever has it has written into the file.
  std::ifstream Read() const { return std::ifstream(path_); }

 private:
  int file_ = -1;
  std::string path_;
};

struct Wishes {
  Wish play;          // every running game on this machine has it
  Wish host;          // whoever has it lets other machines play here
  Wish homes;         // and whoever has this one, friends in other homes
  std::string house;  // the link to a machine that is there for everybody
  // For services that run already; this program then starts none.
  std::optional<veloria::server::Order> order;
  bool isRevived = false;  // whether the services start again whenever they have died
};

// Lets other machines in while somebody wishes it.
void ServeNetwork(veloria::server::Services& services, const Wishes& wishes) {
  if (!wishes.host.IsWatched()) return;
  const bool isOpen = wishes.host.IsThere();
  std::string link, reach;
  if (isOpen && wishes.homes.IsThere()) wishes.homes.Read() >> link >> reach;
  veloria::log::Guard("Others can't come", [&] { services.SetOpen(isOpen); }, veloria::log::WriteLastingFault);
  if (isOpen) veloria::log::Guard("Who plays", [&] { services.TellWhoPlays(); }, veloria::log::WriteLastingFault);
  veloria::log::Guard(
      "Friends in other homes can't come", [&] { services.OpenToHomes(link, reach == "all"); },
      veloria::log::WriteLastingFault);
}

// Runs until a signal tells the services to end, or until all players have left.
void Run(veloria::server::Services& services, const Wishes& wishes, const sigset_t& ending) {
  constexpr timespec pause{.tv_sec = 1, .tv_nsec = 0};
  do {
    ServeNetwork(services, wishes);
    veloria::server::KeepLogSmall();
    const bool isNeeded = !wishes.play.IsWatched() || !veloria::server::RealTime::Of(services.Shared()).AreRoomsEmpty();
    if (!isNeeded && wishes.play.Take()) return;
  } while (sigtimedwait(&ending, nullptr, &pause) < 0);
}

veloria::server::Options Read(int count, char** arguments, Wishes& wishes) {
  veloria::server::Options options;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    if (name == "--help") {
      std::cout << usage;
      std::exit(0);
    }
    if (name == "--revive") {
      wishes.isRevived = true;
      continue;
    }
    if (name == "--testable" || name == "--people" || name == "--match-server") {
      (name == "--people" ? options.isLivedIn : name == "--testable" ? options.testable : options.hasMatches) = true;
      continue;
    }
    if (name == "--reports") {
      wishes.order = {.name = "reports"};
      continue;
    }
    if (i + 1 == count) throw veloria::Error("No value for " + name);
    const std::string value = arguments[++i];
    if (name == "--port") {
      options.port = veloria::Json(value).As<std::uint16_t>();
    } else if (name == "--data") {
      options.data = value;
    } else if (name == "--page") {
      options.page = value;
    } else if (name == "--owner") {
      options.ofOwner = value;
    } else if (name == "--ban" || name == "--unban" || name == "--moderator") {
      wishes.order = {.name = name.substr(2), .player = value};
    } else if (name == "--bind") {
      options.address = value;
    } else if (name == "--players") {
      wishes.play.Watch(value);
    } else if (name == "--host") {
      wishes.host.Watch(value);
    } else if (name == "--homes") {
      wishes.homes.Watch(value);
    } else if (name == "--house") {
      std::ifstream(value) >> wishes.house;
      if (!wishes.house.starts_with("https://")) throw veloria::Error("No link with https:// lies in " + value);
    } else if (name == "--host-port") {
      options.networkPort = veloria::Json(value).As<std::uint16_t>();
    } else if (name == "--shared-time") {
      veloria::SharedTime::Join(value);
    } else if (name == "--clock-offset") {
      options.clockOffset = std::chrono::seconds(veloria::Json(value).As<std::int64_t>());
    } else {
      throw veloria::Error("Unknown option " + name);
    }
  }
  return options;
}

// Runs the services until they are ended. Returns the program's status.
int Serve(const veloria::server::Options& options, const Wishes& wishes) {
  // Blocks the signals that end the program, for this thread and for all threads that it starts, so that only the wait
  // at the end of this function receives them.
  sigset_t ending;
  sigemptyset(&ending);
  for (const int signal : {SIGINT, SIGTERM}) sigaddset(&ending, signal);
  pthread_sigmask(SIG_BLOCK, &ending, nullptr);

  try {
    veloria::server::Services services(options);
    if (!wishes.house.empty()) services.OpenToHomes(wishes.house, true);
    // Whoever has come by a link with a key is a friend, and may write everywhere at once.
    const bool isForFriends = wishes.house.find('/', std::string_view("https://").size()) != std::string::npos;
    if (isForFriends) services.Shared().configuration.Set("public_chat_after", 0);
    std::cout << services.ReadyLine() << std::endl;
    Run(services, wishes, ending);
  } catch (const veloria::FolderTaken&) {
    std::cerr << "Veloria is open here with " << std::filesystem::absolute(options.data).string()
              << ": close it first. After a table online its services stay for up to ten minutes.\n";
    return 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  // Only the owner of the server's files may read them, since the database holds phone numbers and players' records.
  umask(077);
  // Each thread keeps up to a megabyte of free memory. By default nearly every request takes its memory from the system
  // and gives it back, which costs several times more than the answer itself.
  mallopt(M_TOP_PAD, 1 << 20);

  veloria::server::Options options;
  Wishes wishes;
  try {
    options = Read(count, arguments, wishes);
    if (wishes.isRevived && options.port == 0) options.port = veloria::server::FindFreePorts(options.address);
  } catch (const veloria::Error& error) {
    std::cerr << error.what() << "\n" << usage;
    return 2;
  }
  if (wishes.order) {
    try {
      return veloria::server::Give(*wishes.order, options);
    } catch (const std::exception& error) {
      std::cerr << error.what() << "\n";
      return 1;
    }
  }
  const auto serve = [&] { return Serve(options, wishes); };
  return wishes.isRevived ? veloria::server::Revive(serve) : serve();
}
