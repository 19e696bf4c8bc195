/*
 * Starts the game's services as a child process, learns their address from the JSON line that they
 * print first, and ends them again on request. A test plans their answers by sending them HTTP
 * requests, each of which holds up the caller until its reply is there.
 */
#include "Services.h"

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>
#include <csignal>
#include <cstdio>
#include <thread>

#include "base/Error.h"
#include "base/Json.h"
#include "http/Client.h"

namespace veloria {

Services Services::Start(const std::string& program, const std::string& dataFolder) {
  int ends[2];
  if (pipe(ends) != 0) throw Error("no pipe for the services");
  const pid_t driver = getpid();
  const pid_t process = fork();
  if (process == 0) {
    // They must not outlive a driver that is killed.
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    // If the driver died before the line above took effect, no signal will come. The process then
    // has another parent, and ends by itself.
    if (getppid() != driver) _exit(1);
    dup2(ends[1], STDOUT_FILENO);
    close(ends[0]);
    close(ends[1]);
    execl(program.c_str(), program.c_str(), "--testable", "--port", "0", "--data", dataFolder.c_str(), nullptr);
    _exit(127);
  }
  // While this end is open here, the loop below would wait forever for a program that failed to
  // start.
  close(ends[1]);
  std::string line;
  for (char c; read(ends[0], &c, 1) == 1 && c != '\n';) line += c;
  // The other end stays open, so that the services may go on writing.
  if (line.empty()) throw Error("the services don't start: " + program);
  return {Json::Parse(line)["config"].As<std::string>(), process};
}

void Services::Stop() {
  if (process == 0) return;
  kill(process, SIGTERM);
  waitpid(process, nullptr, 0);
  process = 0;
}

void Services::PlanAnswer(const std::string& address, const std::string& plan) {
  MainThreadQueue queue;
  http::Client client(queue);
  std::optional<http::Reply> reply;
  client.Send(
      {.method = http::Method::Post, .url = address.substr(0, address.rfind('/')) + "/test/answers", .body = plan},
      [&](http::Reply received) { reply = std::move(received); });
  while (!reply) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    queue.Drain();
  }
  if (reply->status != 200) throw Error("the services don't take this plan: " + reply->message + reply->body);
}

}  // namespace veloria
