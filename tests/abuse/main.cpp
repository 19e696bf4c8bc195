#include <sys/resource.h>

#include <csignal>
#include <iostream>

#include "base/Error.h"
#include "base/Json.h"
#include "base/ProgramFolder.h"
#include "tests/abuse/Costs.h"
#include "tests/abuse/Crowds.h"
#include "tests/abuse/Sieges.h"
#include "tests/abuse/Walk.h"

namespace {

using namespace veloria::abuse;
using Clock = std::chrono::steady_clock;
using std::chrono::seconds;

constexpr const char* usage =
    "abuse [--minutes N] [--seed N] [--costs] [--services PROGRAM]\n"
    "  Treats services of its own as badly as strangers could, for 20 seconds or so many minutes.\n"
    "  --seed      which visits they make; otherwise others each time\n"
    "  --costs     only measures what each single message costs the services\n"
    "  --services  the program to be tried; otherwise the one beside this program\n";

struct Wish {
  seconds time{12};
  unsigned seed = static_cast<unsigned>(std::time(nullptr));
  bool isForCosts = false;
  std::filesystem::path program = veloria::ProgramFolder() / "veloria-services";
};

void Require(bool isTrue, const std::string& fault) {
  if (!isTrue) throw veloria::Error(fault);
}

void Tell(Host& host, Honest& honest, int visits) {
  std::cout << visits << " visits; " << host.Now() << "; " << honest.Slowest() << "; " << honest.Losses() << " lost"
            << std::endl;
}

// One life of the services: strangers come, leave, and come once more while the services are told to end.
void Live(const Wish& wish, unsigned seed, seconds time) {
  std::cout << "Seed " << seed << std::endl;
  Host host(wish.program);
  try {
    auto honest = std::make_unique<Honest>(host);
    std::this_thread::sleep_for(seconds(1));
    const Use before = host.Now();
    Tell(host, *honest, 0);
    {
      const Walk walk(host, seed);
      const auto end = Clock::now() + time;
      for (auto told = Clock::now(); Clock::now() < end;) {
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        Require(host.IsAlive(), "The services have ended");
        if (Clock::now() - told < seconds(10)) continue;
        told = Clock::now();
        Tell(host, *honest, walk.Visits());
      }
    }
    Require(host.IsCalmAgain(before), "The strangers have left, and the services still keep what they took");
    Tell(host, *honest, 0);
    Require(honest->Losses() == 0, "Honest players have lost their connection");
    honest.reset();
    const Walk last(host, seed + 1);
    std::this_thread::sleep_for(seconds(1));
    const std::string fault = host.End();
    Require(fault.empty(), "The services were told to end: " + fault);
  } catch (const veloria::Error&) {
    std::cout << host.Log() << std::endl;
    throw;
  }
}

Wish Read(int count, char** arguments) {
  Wish wish;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    if (name == "--costs") {
      wish.isForCosts = true;
      continue;
    }
    Require(i + 1 < count, usage);
    const std::string value = arguments[++i];
    if (name == "--minutes") {
      wish.time = std::chrono::minutes(veloria::Json(value).As<int>());
    } else if (name == "--seed") {
      wish.seed = veloria::Json(value).As<unsigned>();
    } else if (name == "--services") {
      wish.program = value;
    } else {
      throw veloria::Error(usage);
    }
  }
  return wish;
}

}  // namespace

int main(int count, char** arguments) {
  signal(SIGPIPE, SIG_IGN);  // the services close connections while OpenSSL writes to them
  rlimit files{};            // thousands of connections need more than a program may usually open
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
  try {
    const Wish wish = Read(count, arguments);
    if (wish.isForCosts) {
      const Host host(wish.program);
      Honest honest(host);
      std::vector<std::string> faults = FindCostly(host, honest);
      std::ranges::copy(FindSieges(host, honest), std::back_inserter(faults));
      std::ranges::copy(FindStandstills(host), std::back_inserter(faults));
      for (const std::string& line : faults) std::cerr << "Too costly: " << line << "\n";
      return faults.empty() ? 0 : 1;
    }
    constexpr seconds longestLife{120};
    const auto end = Clock::now() + wish.time;
    for (unsigned life = 0; life == 0 || Clock::now() < end; ++life) {
      Live(wish, wish.seed + life * 1000, std::min(wish.time, longestLife));
    }
  } catch (const veloria::Error& fault) {
    std::cerr << fault.what() << "\n";
    return 1;
  }
}
