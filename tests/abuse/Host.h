#pragma once

#include <sys/types.h>

#include <filesystem>
#include <string>

#include "base/Json.h"

namespace veloria::abuse {

// What the services take of their machine.
struct Use {
  double megabytes = 0;
  int files = 0;  // without the database, which each thread opens for itself when it needs it
  int threads = 0;
  double seconds = 0;  // of processor time
};

std::ostream& operator<<(std::ostream& out, const Use& use);

// The services as a process of their own, over a new folder.
class Host {
 public:
  // The size of the music that the services hand out with the page, as /play/music.mp3.
  static constexpr std::size_t musicSize = 1'500'000;

  // `program` starts the services.
  explicit Host(const std::filesystem::path& program);
  ~Host();
  Host(const Host&) = delete;
  Host& operator=(const Host&) = delete;

  std::string Address(std::string_view name) const { return addresses_[name].As<std::string>(); }
  std::uint16_t Port(std::string_view name) const;
  Use Now() const;
  // Waits until the services have let go of what they have taken since then. Gives false if that takes too long.
  bool IsCalmAgain(const Use& before) const;
  // Whether the process still runs.
  bool IsAlive();
  // Tells the services to end, and returns what was wrong with that; empty if all was well.
  std::string End();
  // The last lines of the services' log.
  std::string Log() const;
  double LogMegabytes() const { return static_cast<double>(std::filesystem::file_size(folder_ / "log")) / 1e6; }

 private:
  std::filesystem::path folder_;
  pid_t process_ = 0;
  int status_ = 0;
  Json addresses_;
};

}  // namespace veloria::abuse
