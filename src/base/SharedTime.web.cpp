#include "base/SharedTime.h"

#include "base/Later.h"

namespace veloria {

struct SharedTime::Page {
  std::atomic<Clock::rep> now = Clock::now().time_since_epoch().count();
};

// Memory can't be shared with other processes here, so a test of the page's program simulates a clock for it alone.
void SharedTime::MoveOn(Clock::duration step) {
  if (!page_) {
    page_ = new Page;
    Clock::shared_ = &page_->now;
  }
  page_->now += step.count();
  DoWhatIsDue();
}

SharedTime::Guest::Guest() = default;
SharedTime::Guest::~Guest() = default;

}  // namespace veloria
