#include "base/SharedTime.h"

#include <fcntl.h>
#include <linux/futex.h>
#include <sys/mman.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/un.h>
#include <unistd.h>

#include <algorithm>
#include <cstddef>

#include "base/Error.h"

namespace veloria {

namespace {

// A number in memory that several processes share. A process can sleep until another one changes the number, which
// std::atomic can't do between processes.
using Signal = std::atomic<std::uint32_t>;

void Give(Signal& signal) {
  ++signal;
  syscall(SYS_futex, &signal, FUTEX_WAKE, 1, nullptr, nullptr, 0);
}

// Sleeps until another process has changed the number, but never longer than a millisecond.
void Await(Signal& signal, std::uint32_t before) {
  const timespec longest{0, 1'000'000};
  syscall(SYS_futex, &signal, FUTEX_WAIT, before, &longest, nullptr, 0);
}

// The address of a local socket. It is a name that needs no file.
struct Address {
  explicit Address(const std::string& name)
      : size(static_cast<socklen_t>(offsetof(sockaddr_un, sun_path) + 1 + name.size())) {
    std::ranges::copy(name, name_.sun_path + 1);
  }
  const sockaddr* Get() const { return reinterpret_cast<const sockaddr*>(&name_); }

  const socklen_t size;

 private:
  sockaddr_un name_{.sun_family = AF_UNIX, .sun_path = {}};
};

int OpenSocket() { return socket(AF_UNIX, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0); }

}  // namespace

// The content of the file by which processes share a simulated clock. A new file holds only zeros, which mark free
// entries.
struct SharedTime::Page {
  struct Seat {
    std::atomic<int> process;
    // The simulated time at which this thread has to work again. It must do so before the clock moves any further.
    std::atomic<Clock::rep> due;
  };
  using Seats = Seat[200];

  std::atomic<Clock::rep> now;
  std::atomic<bool> isAwaited;  // whether `MoveOn` waits for witnesses
  Signal finished;
  Seats witnesses;
  Seats guests;

  bool HasGuests() const {
    return std::any_of(std::begin(guests), std::end(guests), [](const Seat& seat) { return seat.process != 0; });
  }
  bool HaveAllFinished() const {
    return std::all_of(std::begin(witnesses), std::end(witnesses),
                       [&](const Seat& seat) { return seat.process == 0 || seat.due > now; });
  }
  // Reserves a free entry of the shared file for this process and gives the entry's index.
  int Take(Seats& seats) {
    for (Seat& seat : seats) {
      int nobody = 0;
      if (!seat.process.compare_exchange_strong(nobody, getpid())) continue;
      seat.due = now.load();
      return static_cast<int>(&seat - seats);
    }
    throw Error("too many share the time");
  }
};

void SharedTime::Join(const std::string& file) {
  const int opened = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  struct stat state{};
  const bool isReady = opened >= 0 && ftruncate(opened, sizeof(Page)) == 0 && fstat(opened, &state) == 0;
  void* const memory =
      isReady ? mmap(nullptr, sizeof(Page), PROT_READ | PROT_WRITE, MAP_SHARED, opened, 0) : MAP_FAILED;
  if (opened >= 0) close(opened);
  if (memory == MAP_FAILED) throw Error("the time can't be shared by " + file);
  bells_ = "veloria-time-" + std::to_string(state.st_dev) + "-" + std::to_string(state.st_ino) + "-";
  ringer_ = OpenSocket();
  page_ = static_cast<Page*>(memory);
  Clock::rep unset = 0;
  page_->now.compare_exchange_strong(unset, Clock::now().time_since_epoch().count());
  Clock::shared_ = &page_->now;
}

void SharedTime::Leave() {
  Clock::shared_ = nullptr;
  munmap(std::exchange(page_, nullptr), sizeof(Page));
  close(std::exchange(ringer_, -1));
}

void SharedTime::MoveOn(Clock::duration step) {
  using Real = std::chrono::steady_clock;
  const Real::time_point latest = Real::now() + std::chrono::seconds(1);
  page_->isAwaited = true;
  for (std::uint32_t before = page_->finished; page_->HasGuests() && !page_->HaveAllFinished();
       before = page_->finished) {
    if (Real::now() > latest) {
      for (Page::Seat& seat : page_->witnesses) {
        if (seat.due <= page_->now) seat.due = Clock::duration::max().count();
      }
      break;
    }
    Await(page_->finished, before);
  }
  page_->isAwaited = false;
  page_->now += step.count();
  for (Page::Seat& seat : page_->witnesses) {
    if (seat.process == 0 || seat.due > page_->now) continue;
    const Address bell(bells_ + std::to_string(&seat - page_->witnesses));
    sendto(ringer_, "", 1, 0, bell.Get(), bell.size);
  }
}

void SharedTime::Forget(int process) {
  for (Page::Seats* seats : {&page_->witnesses, &page_->guests}) {
    for (Page::Seat& seat : *seats) {
      int his = process;
      seat.process.compare_exchange_strong(his, 0);
    }
  }
}

SharedTime::Guest::Guest() {
  if (page_) seat_ = page_->Take(page_->guests);
}

SharedTime::Guest::~Guest() {
  if (page_) page_->guests[seat_].process = 0;
}

SharedTime::Witness::Witness() : seat_(page_->Take(page_->witnesses)), bell_(OpenSocket()) {
  const Address address(bells_ + std::to_string(seat_));
  if (bind(bell_, address.Get(), address.size) != 0) throw Error("the time can't be followed");
}

SharedTime::Witness::~Witness() {
  close(bell_);
  page_->witnesses[seat_].process = 0;
}

bool SharedTime::Witness::Finish(Clock::time_point due) {
  for (char ring; recv(bell_, &ring, 1, 0) > 0;) {
  }
  // A message may have arrived for a thread that the system hasn't woken yet. So each thread has to look soon, even if
  // it plans nothing.
  constexpr std::chrono::milliseconds soon{300};
  due = std::min(due, Clock::now() + soon);
  page_->witnesses[seat_].due = due.time_since_epoch().count();
  if (page_->isAwaited && page_->HaveAllFinished()) Give(page_->finished);
  return Clock::now() < due;
}

int SharedTime::Witness::WakeDescriptor() const { return dup(bell_); }

}  // namespace veloria
