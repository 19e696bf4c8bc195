#include "base/SharedTime.h"

#include <fcntl.h>
#include <linux/futex.h>
#include <sys/mman.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <climits>

#include "base/Error.h"

namespace veloria {

namespace {

// A number in memory that several processes share. A process can sleep until another one changes the number, which
// std::atomic can't do between processes.
using Signal = std::atomic<std::uint32_t>;

void Give(Signal& signal) {
  ++signal;
  syscall(SYS_futex, &signal, FUTEX_WAKE, INT_MAX, nullptr, nullptr, 0);
}

// Sleeps until another process has changed the number, but never longer than a millisecond.
void Await(Signal& signal, std::uint32_t before) {
  const timespec longest{0, 1'000'000};
  syscall(SYS_futex, &signal, FUTEX_WAIT, before, &longest, nullptr, 0);
}

}  // namespace

// The content of the file by which processes share a simulated clock. A new file holds only zeros, which mark free
// entries.
struct SharedTime::Page {
  struct Seat {
    std::atomic<int> process;
    std::atomic<Clock::rep> seen;  // the simulated time up to which this thread has finished its work
  };
  using Seats = Seat[200];

  std::atomic<Clock::rep> now;
  Signal moved;
  Signal seen;
  Seats witnesses;
  Seats guests;

  bool HasGuests() const {
    return std::any_of(std::begin(guests), std::end(guests), [](const Seat& seat) { return seat.process != 0; });
  }
  bool IsSeenByAll() const {
    return std::all_of(std::begin(witnesses), std::end(witnesses),
                       [&](const Seat& seat) { return seat.process == 0 || seat.seen >= now; });
  }
  // Reserves a free entry of the shared file for this process and gives the entry's index.
  int Take(Seats& seats) {
    for (Seat& seat : seats) {
      int nobody = 0;
      if (!seat.process.compare_exchange_strong(nobody, getpid())) continue;
      seat.seen = now.load();
      return static_cast<int>(&seat - seats);
    }
    throw Error("too many share the time");
  }
};

void SharedTime::Join(const std::string& file) {
  const int opened = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  const bool isReady = opened >= 0 && ftruncate(opened, sizeof(Page)) == 0;
  void* const memory =
      isReady ? mmap(nullptr, sizeof(Page), PROT_READ | PROT_WRITE, MAP_SHARED, opened, 0) : MAP_FAILED;
  if (opened >= 0) close(opened);
  if (memory == MAP_FAILED) throw Error("the time can't be shared by " + file);
  page_ = static_cast<Page*>(memory);
  Clock::rep unset = 0;
  page_->now.compare_exchange_strong(unset, Clock::now().time_since_epoch().count());
  Clock::shared_ = &page_->now;
}

void SharedTime::Leave() {
  Clock::shared_ = nullptr;
  munmap(std::exchange(page_, nullptr), sizeof(Page));
}

void SharedTime::MoveOn(Clock::duration step) {
  using Real = std::chrono::steady_clock;
  if (!page_->HasGuests()) {
    page_->now += step.count();
    return;
  }
  const Real::time_point latest = Real::now() + std::chrono::seconds(1);
  for (std::uint32_t seen = page_->seen; !page_->IsSeenByAll(); seen = page_->seen) {
    if (Real::now() > latest) {
      for (Page::Seat& seat : page_->witnesses) {
        if (seat.seen < page_->now) seat.seen = Clock::duration::max().count();
      }
      break;
    }
    veloria::Await(page_->seen, seen);
  }
  page_->now += step.count();
  Give(page_->moved);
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

SharedTime::Witness::Witness() : seat_(page_->Take(page_->witnesses)) {}

SharedTime::Witness::~Witness() { page_->witnesses[seat_].process = 0; }

void SharedTime::Witness::Await(Clock::time_point seen) {
  const std::uint32_t moved = page_->moved;
  page_->witnesses[seat_].seen = seen.time_since_epoch().count();
  if (page_->IsSeenByAll()) Give(page_->seen);
  if (Clock::now() == seen) veloria::Await(page_->moved, moved);
}

}  // namespace veloria
