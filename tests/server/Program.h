#pragma once

#include <sys/wait.h>

#include <csignal>

#include "tests/server/Fixture.h"

namespace veloria::server {

// Runs the server as a process of its own, so that a test can kill it at any moment.
class Program {
 public:
  explicit Program(const Options& options) {
    int ready[2];
    if (pipe(ready) != 0) throw Error("No pipe");
    process_ = fork();
    if (process_ == 0) {
      const Services services(options);
      const std::string line = services.ReadyLine();
      if (write(ready[1], line.data(), line.size()) < 0) _exit(1);
      while (true) pause();
    }
    char line[1024];
    const ssize_t size = read(ready[0], line, sizeof line);
    close(ready[0]);
    close(ready[1]);
    addresses = Json::Parse({line, static_cast<std::size_t>(std::max<ssize_t>(size, 0))});
  }
  ~Program() { Kill(); }

  void Kill() {
    if (process_ <= 0) return;
    kill(process_, SIGKILL);
    waitpid(process_, nullptr, 0);
    process_ = 0;
  }

  Json addresses;

 private:
  pid_t process_ = 0;
};

}  // namespace veloria::server
