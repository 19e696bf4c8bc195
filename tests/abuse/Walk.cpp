#include "tests/abuse/Walk.h"

#include "base/Error.h"
#include "base/Random.h"
#include "tests/abuse/Datagrams.h"

namespace veloria::abuse {

namespace {

constexpr int strangers = 100;

bool IsLucky(Random& chance, int percent) { return chance.Range(0, 100) < percent; }

template <typename List>
auto& OneOf(Random& chance, List& list) {
  return list[static_cast<std::size_t>(chance.Range(0, static_cast<int>(list.size())))];
}

// Changes a message a little, as a broken or wicked program does.
void Spoil(Random& chance, std::string& message) {
  if (message.empty()) return;
  const int places = std::min(static_cast<int>(message.size()), 200);
  for (int i = chance.Range(1, 4); i > 0; --i) {
    message[static_cast<std::size_t>(chance.Range(0, places))] = static_cast<char>(chance.Range(0, 256));
  }
  if (IsLucky(chance, 20)) message.resize(static_cast<std::size_t>(chance.Range(0, places)));
}

}  // namespace

Walk::Walk(const Host& host, unsigned seed) : host_(host) {
  for (unsigned i = 0; i < strangers; ++i) {
    threads_.emplace_back([this, seed, i] {
      Account account;
      for (unsigned visit = 0; !isOver_; ++visit) {
        try {
          if (account.token.empty()) account = NewAccount(host_);
          Visit(account, seed + i * 100'000 + visit);
          ++visits_;
        } catch (const Error&) {  // the services have closed the connection
          std::this_thread::sleep_for(milliseconds(10));
        }
      }
    });
  }
}

Walk::~Walk() {
  isOver_ = true;
  for (std::thread& thread : threads_) thread.join();
}

void Walk::Visit(const Account& account, unsigned seed) {
  Random chance(seed);
  const bool hasAccount = IsLucky(chance, 70), reads = IsLucky(chance, 40), repeats = IsLucky(chance, 50),
             spoils = IsLucky(chance, 30), isHasty = IsLucky(chance, 50);
  // Most say little, and a few very much.
  const int count = 1 << chance.Range(0, 11);
  const auto wait = [&](int longest) {
    for (int left = chance.Range(0, longest); left > 0 && !isOver_; left -= 50) {
      std::this_thread::sleep_for(milliseconds(std::min(left, 50)));
    }
  };

  if (IsLucky(chance, 10)) {
    Caller caller(host_, hasAccount ? account : Account());
    const Trick& trick = OneOf(chance, tricks);
    for (int i = 0; i < count && !isOver_; ++i) {
      caller.SendRaw(trick.write(i));
      if (reads) caller.Hear(milliseconds(1));
    }
    return wait(3000);
  }

  const Door& door = OneOf(chance, doors);
  const auto fitting = MessagesFor(door);
  Visitor visitor(host_, door, hasAccount ? account : Account());
  const Message* message = OneOf(chance, fitting);
  for (int i = 0; i < count && !isOver_; ++i) {
    if (!repeats) message = OneOf(chance, fitting);
    std::string text = message->write(account);
    if (spoils && IsLucky(chance, 20)) Spoil(chance, text);
    if (!visitor.Say(text)) break;
    if (reads) visitor.Own().Hear(milliseconds(20));
    if (!isHasty) wait(100);
  }
  // Some stay without a word for as long as they may, and some leave in an odd way.
  if (IsLucky(chance, 30)) visitor.Own().SayFarewell();
  if (IsLucky(chance, 30)) wait(15'000);
  if (IsLucky(chance, 30)) visitor.Own().Break();
}

}  // namespace veloria::abuse
