#include "tests/abuse/Sieges.h"

#include <deque>
#include <iomanip>
#include <iostream>
#include <list>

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

// Each attack begins with its constructor, goes on with each `GoOn`, and ends with the object.
struct Attack {
  virtual ~Attack() = default;
  virtual void GoOn() {}
};

// Thousands of links a second that say nothing.
struct SilentLinks : Attack {
  explicit SilentLinks(const Host& host) : port(host.Port("realtime")) {}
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
  constexpr double mostMegabytes = 250;
  constexpr int any = 1'000'000;
  std::vector<Account> accounts, quietOnes;
  for (int i = 0; i < 100; ++i) accounts.push_back(NewAccount(host));
  for (int i = 0; i < 20; ++i) quietOnes.push_back(NewAccount(host));
  const Use atFirst = host.Now();
  const struct {
    const char* name;
    std::chrono::seconds time;
    int mostHeld;  // how many connections may still be open at the end of this time
    std::function<std::unique_ptr<Attack>()> begin;
  } sieges[] = {
      {"silent links", std::chrono::seconds(5), any, [&] { return std::make_unique<SilentLinks>(host); }},
      {"links behind unread answers", std::chrono::seconds(25), 1, [&] { return std::make_unique<UnreadPages>(host); }},
      {"players who read nothing", std::chrono::seconds(5), any,
       [&] { return std::make_unique<Deaf>(host, accounts); }},
  };
  std::vector<std::string> faults;
  for (const auto& [name, time, mostHeld, begin] : sieges) {
    auto quiet = std::make_unique<Quiet>(host, quietOnes);
    honest.Slowest();
    const Use before = host.Now();
    Use most = before;
    auto attack = begin();
    auto pinged = Clock::now();
    for (const auto end = Clock::now() + time; Clock::now() < end;) {
      attack->GoOn();
      std::this_thread::sleep_for(milliseconds(100));
      if (Clock::now() - pinged > std::chrono::seconds(2)) {
        pinged = Clock::now();
        quiet->Ping();
      }
      const Use now = host.Now();
      most = {std::max(most.megabytes, now.megabytes), std::max(most.files, now.files), now.threads, now.seconds};
    }
    const auto lost = quiet->Lost();
    const int held = host.Now().files - before.files;
    attack.reset();
    quiet.reset();
    const auto left = Clock::now();
    const bool isCalm = host.IsCalmAgain(atFirst);
    const std::chrono::duration<double> calming = Clock::now() - left;
    std::ostringstream line;
    line << std::setprecision(2);
    line << name << ": " << most << " at most, " << held << " files held, given back after " << calming.count()
         << " s; " << lost << " of " << quietOnes.size() << " players lost; " << honest.Slowest();
    std::cout << line.str() << std::endl;
    const bool isTooMuch = most.megabytes - before.megabytes > mostMegabytes || held > mostHeld;
    if (lost > 0 || !isCalm || isTooMuch) faults.push_back(line.str());
  }
  return faults;
}

}  // namespace veloria::abuse
