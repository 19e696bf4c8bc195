#include "tests/abuse/Sieges.h"

#include <deque>
#include <iomanip>
#include <iostream>
#include <list>

#include "tests/abuse/HeldTable.h"

namespace veloria::abuse {

namespace {

using Clock = std::chrono::steady_clock;

// Players at the rooms' server who only say now and then that they are still there.
class Quiet {
 public:
  Quiet(const Host& host, const std::vector<Account>& accounts) {
    for (const Account& account : accounts) {
      players_.emplace_back(host, DoorNamed("rooms"), account).Own().HearUntil(account.player, milliseconds(5000));
    }
  }
  void Ping() {
    for (Visitor& player : players_) player.Say(FindMessage("realtime", "echo").write({}));
  }
  auto Lost() {
    return std::ranges::count_if(players_, [](Visitor& player) {
      while (!player.Own().Hear(milliseconds(0)).empty()) {
      }
      return !player.Own().IsOpen();
    });
  }

 private:
  std::list<Visitor> players_;
};

// Friends who load the page over slow lines.
class SlowFriends {
 public:
  explicit SlowFriends(const Host& host) {
    for (int i = 0; i < 5; ++i) {
      Line& line = friends_.emplace_back(host.Port("api")).line;
      line.Say("GET /play/music.mp3 HTTP/1.1\r\nHost: 127.0.0.1\r\n\r\n");
      line.HearUntil("\r\n\r\n", milliseconds(5000));
    }
  }
  // Takes so much as their lines have carried since the beginning.
  void Load() {
    constexpr double bytesPerSecond = 50'000;
    const std::chrono::duration<double> time = Clock::now() - begin_;
    for (Friend& one : friends_) {
      for (std::size_t came = 1; came > 0 && one.loaded < time.count() * bytesPerSecond; one.loaded += came) {
        came = one.line.Hear(milliseconds(0)).size();
      }
    }
  }
  auto Lost() {
    return std::ranges::count_if(friends_,
                                 [](Friend& one) { return one.loaded < Host::musicSize && !one.line.IsOpen(); });
  }

 private:
  struct Friend {
    explicit Friend(std::uint16_t port) : line(port) {}
    Line line;
    std::size_t loaded = 0;
  };

  const Clock::time_point begin_ = Clock::now();
  std::list<Friend> friends_;
};

// Each attack begins with its constructor, goes on with each `GoOn`, and ends with the object.
struct Attack {
  virtual ~Attack() = default;
  virtual void GoOn() {}
};

// Thousands of links a second that say nothing.
struct SilentLinks : Attack {
  SilentLinks(const Host& host, std::string_view station) : port(host.Port(station)) {}
  void GoOn() override {
    constexpr std::size_t most = 8000;
    for (int i = 0; i < 1000; ++i) links.emplace_back(port);
    while (links.size() > most) links.pop_front();
  }
  const std::uint16_t port;
  std::deque<Line> links;
};

// Pages that want a link, but don't read the answers before it. With some lengths, these fill exactly what the system
// keeps for a connection, so that the link can't even begin.
struct UnreadPages : Attack {
  explicit UnreadPages(const Host& host) {
    const std::string way = "/link/" + std::to_string(host.Port("realtime")) + "/vnr";
    const std::string whole = FindMessage("api", "catalogue").write({});
    const std::string part = whole.substr(0, whole.size() - 2) + "Range: bytes=0-";
    for (int length = 70'000; length < 160'000; length += 100) {
      Line& line = lines.emplace_back(host.Port("api"));
      line.Say(whole + part + std::to_string(length) + "\r\n\r\nPOST " + way + " HTTP/1.1\r\n\r\n");
    }
  }
  std::deque<Line> lines;
};

// Players whose games tell of more coins and tickets than the log should hold.
struct Notes : Attack {
  Notes(const Host& host, const std::vector<Account>& accounts) : accounts(accounts) {
    for (const Account& account : accounts) players.emplace_back(host, DoorNamed("requests"), account);
  }
  void GoOn() override {
    auto account = accounts.begin();
    for (Visitor& player : players) {
      player.Say(FindMessage("api", "note").write(*account++), milliseconds(20));
      player.Own().Hear(milliseconds(0));
    }
  }
  const std::vector<Account>& accounts;
  std::list<Visitor> players;
};

// Players who ask for much and read nothing.
struct Deaf : Attack {
  Deaf(const Host& host, const std::vector<Account>& accounts) {
    for (const char* const door : {"rooms", "chat", "chat from a page"}) {
      for (const Account& account : accounts) players.emplace_back(host, DoorNamed(door), account);
    }
  }
  // They say just as much as the services allow, and end below what one of them may have waiting.
  void GoOn() override {
    constexpr int atOnce = 18, perSecond = 4, most = 32;
    const std::chrono::duration<double> time = Clock::now() - begin;
    for (; said < std::min(most, atOnce + static_cast<int>(time.count() * perSecond)); ++said) {
      for (Visitor& player : players) player.Say(FindMessage("chat", "long echo").write({}), milliseconds(20));
    }
  }
  const Clock::time_point begin = Clock::now();
  int said = 0;
  std::list<Visitor> players;
};

}  // namespace

std::vector<std::string> FindSieges(const Host& host, Honest& honest) {
  constexpr double mostMegabytes = 250, mostOfLog = 2, longestWait = 5000;
  constexpr int any = 1'000'000;
  std::vector<Account> accounts, quietOnes;
  for (int i = 0; i < 100; ++i) accounts.push_back(NewAccount(host));
  for (int i = 0; i < 20; ++i) quietOnes.push_back(NewAccount(host));
  const Use atFirst = host.Now();
  const HeldTable table(host);
  const struct {
    const char* name;
    std::chrono::seconds time;
    int mostHeld;  // how many connections may still be open at the end of this time
    std::function<std::unique_ptr<Attack>()> begin;
  } sieges[] = {
      {"silent links", std::chrono::seconds(5), any, [&] { return std::make_unique<SilentLinks>(host, "realtime"); }},
      {"silent links at the page", std::chrono::seconds(10), any,
       [&] { return std::make_unique<SilentLinks>(host, "api"); }},
      {"notes", std::chrono::seconds(7), any, [&] { return std::make_unique<Notes>(host, accounts); }},
      {"links behind unread answers", std::chrono::seconds(32), 1, [&] { return std::make_unique<UnreadPages>(host); }},
      {"players who read nothing", std::chrono::seconds(5), any,
       [&] { return std::make_unique<Deaf>(host, accounts); }},
  };
  std::vector<std::string> faults;
  for (const auto& [name, time, mostHeld, begin] : sieges) {
    auto quiet = std::make_unique<Quiet>(host, quietOnes);
    auto friends = std::make_unique<SlowFriends>(host);
    honest.Slowest();
    const Use before = host.Now();
    const double logBefore = host.LogMegabytes();
    Use most = before;
    auto attack = begin();
    auto pinged = Clock::now();
    for (const auto end = Clock::now() + time; Clock::now() < end;) {
      attack->GoOn();
      friends->Load();
      std::this_thread::sleep_for(milliseconds(100));
      if (Clock::now() - pinged > std::chrono::seconds(2)) {
        pinged = Clock::now();
        quiet->Ping();
      }
      const Use now = host.Now();
      most = {std::max(most.megabytes, now.megabytes), std::max(most.files, now.files), now.threads, now.seconds};
    }
    const auto lost = quiet->Lost() + friends->Lost();
    const int held = host.Now().files - before.files;
    const double logged = host.LogMegabytes() - logBefore, wait = honest.LongestWait();
    attack.reset();
    quiet.reset();
    friends.reset();
    const auto left = Clock::now();
    const bool isCalm = host.IsCalmAgain(atFirst);
    const std::chrono::duration<double> calming = Clock::now() - left;
    std::ostringstream line;
    line << std::setprecision(2);
    line << name << ": " << most << " at most, " << held << " files held, given back after " << calming.count()
         << " s; " << logged << " MB logged; " << lost << " players lost; " << honest.Slowest();
    std::cout << line.str() << std::endl;
    const bool isTooMuch = most.megabytes - before.megabytes > mostMegabytes || held > mostHeld || logged > mostOfLog;
    if (lost > 0 || !isCalm || isTooMuch || wait > longestWait) faults.push_back(line.str());
  }
  std::ostringstream line;
  line << "a link without end: its table has waited for " << std::lround(table.Wait()) << " s";
  std::cout << line.str() << std::endl;
  if (!table.HasBegun()) faults.push_back(line.str());
  return faults;
}

}  // namespace veloria::abuse
