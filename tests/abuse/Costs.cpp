#include "tests/abuse/Costs.h"

#include <netinet/in.h>
#include <openssl/ssl.h>
#include <unistd.h>

#include <iomanip>
#include <iostream>
#include <list>
#include <thread>

#include "tests/abuse/Datagrams.h"

namespace veloria::abuse {

namespace {

constexpr int senders = 8;

// Sends one more message, and returns its size.
using Sending = std::function<std::size_t()>;

// Asks for new keys of an encrypted connection, as often as possible.
class KeyChanger {
 public:
  explicit KeyChanger(std::uint16_t port) : context_(SSL_CTX_new(TLS_client_method())), line_(SSL_new(context_)) {
    const int client = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const sockaddr_in place{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    connect(client, reinterpret_cast<const sockaddr*>(&place), sizeof place);
    SSL_set_fd(line_, client);
    isOpen_ = SSL_connect(line_) == 1;
  }
  ~KeyChanger() {
    close(SSL_get_fd(line_));
    SSL_free(line_);
    SSL_CTX_free(context_);
  }
  KeyChanger(const KeyChanger&) = delete;
  KeyChanger& operator=(const KeyChanger&) = delete;

  std::size_t Ask(int times) {
    constexpr std::size_t size = 27;
    int asked = 0;
    while (asked < times && isOpen_) {
      isOpen_ = SSL_key_update(line_, SSL_KEY_UPDATE_REQUESTED) == 1 && SSL_do_handshake(line_) == 1;
      ++asked;
    }
    return asked * size;
  }

 private:
  SSL_CTX* context_;
  SSL* line_;
  bool isOpen_ = false;
};

// Lets everybody send so much as a hasty player might, waits until the services have done all work for it, and judges
// what it has cost.
void Judge(const Host& host, Honest& honest, const std::string& name, const std::vector<Sending>& all,
           std::vector<std::string>& costly) {
  constexpr int mostMessages = 100;
  constexpr std::size_t mostBytes = 8'000'000;
  // What a byte may cost: in memory, and in microseconds of the services' time. Small sums don't matter, since players
  // can't go on like this, and since the same work takes up to eight times as long beside other tests.
  constexpr double mostMemory = 100, mostTime = 0.4, freeMegabytes = 30, freeSeconds = 1.5;
  honest.Slowest();
  const Use before = host.Now();
  double bytes = 0;
  for (int i = 0; i < mostMessages && bytes < mostBytes; ++i) {
    for (const Sending& send : all) bytes += static_cast<double>(send());
  }
  Use after = host.Now();
  for (double worked = -1; after.seconds - worked > 0.01;) {
    worked = after.seconds;
    std::this_thread::sleep_for(milliseconds(100));
    const Use now = host.Now();
    after = {std::max(after.megabytes, now.megabytes), now.files, now.threads, now.seconds};
  }
  const double megabytes = after.megabytes - before.megabytes, seconds = after.seconds - before.seconds;
  const double memory = megabytes * 1e6 / bytes, time = seconds * 1e6 / bytes;
  std::ostringstream line;
  line << std::setprecision(3) << name << ": " << bytes / 1000 << " kB cost " << std::max(megabytes, 0.0) << " MB and "
       << seconds << " s; " << honest.Slowest();
  std::cout << line.str() << std::endl;
  const bool isCostly =
      (megabytes > freeMegabytes && memory > mostMemory) || (seconds > freeSeconds && time > mostTime);
  if (isCostly) costly.push_back(line.str());
}

}  // namespace

std::vector<std::string> FindCostly(const Host& host, Honest& honest) {
  std::vector<std::string> costly;
  std::vector<Account> accounts;
  for (int i = 0; i < senders; ++i) accounts.push_back(NewAccount(host));
  for (const Door& door : doors) {
    // Whatever line a message comes by, the same server works on it.
    const bool isNew = std::ranges::find(doors, door.station, &Door::station)->name == door.name;
    if (!isNew) continue;
    for (const Message* const message : MessagesFor(door)) {
      std::list<Visitor> visitors;
      std::vector<Sending> all;
      for (const Account& account : accounts) {
        all.emplace_back([&visitor = visitors.emplace_back(host, door, account), message, &account] {
          const std::string text = message->write(account);
          return visitor.Say(text, milliseconds(0)) ? text.size() : 0;
        });
      }
      Judge(host, honest, std::string(door.name) + ", " + message->name, all, costly);
    }
  }
  for (const Trick& trick : tricks) {
    std::list<Caller> callers;
    std::vector<Sending> all;
    for (const Account& account : accounts) {
      all.emplace_back([&caller = callers.emplace_back(host, account), &trick, number = 0]() mutable {
        std::this_thread::sleep_for(milliseconds(1));  // else the system drops most of them
        std::string commands;
        while (commands.size() < 1300) commands += trick.write(number++);
        return caller.SendRaw(commands);
      });
    }
    Judge(host, honest, std::string("voices, ") + trick.name, all, costly);
  }
  std::list<KeyChanger> changers;
  std::vector<Sending> all;
  for (int i = 0; i < senders; ++i) {
    all.emplace_back([&changer = changers.emplace_back(host.Port("api"))] { return changer.Ask(200); });
  }
  Judge(host, honest, "requests, new keys", all, costly);
  return costly;
}

}  // namespace veloria::abuse
