/*
 * Runs the game's server as a child process for as long as a Services object lives, and talks to
 * it in three ways. The constructor waits for one line of JSON on a pipe and takes the ports from
 * it, errors and text messages are read from the log file, and test requests go by HTTP to the
 * first port. A new start on the same folder empties the log.
 */
#include "Services.h"

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <thread>

#include "base/Error.h"
#include "base/Json.h"
#include "base/SharedTime.h"
#include "net/http/Client.h"

namespace veloria {

Services::Services(const std::string& program, const std::string& dataFolder, const std::string& timeFile,
                   const std::vector<std::string>& words)
    : folder_(dataFolder), logFile_(dataFolder + "/log.txt") {
  std::filesystem::create_directories(dataFolder);
  std::vector<std::string> line{program,  "--testable", "--revive",      "--port", "0",
                                "--data", dataFolder,   "--shared-time", timeFile};
  line.insert(line.end(), words.begin(), words.end());
  std::vector<char*> arguments;
  // These pointers lead into the strings of `line`, which must not change any more until execv has
  // copied them.
  for (std::string& word : line) arguments.push_back(word.data());
  arguments.push_back(nullptr);
  int ends[2];
  if (pipe(ends) != 0) throw Error("no pipe for the services");
  const int log = open(logFile_.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
  const pid_t driver = getpid();
  process_ = fork();
  if (process_ == 0) {
    // Makes the system end the server's process when the test driver is killed.
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    // Covers a driver that ended before prctl took effect, for which no signal would come.
    if (getppid() != driver) _exit(1);
    dup2(ends[1], STDOUT_FILENO);
    dup2(log, STDERR_FILENO);
    close(ends[0]);
    close(ends[1]);
    execv(program.c_str(), arguments.data());
    _exit(127);
  }
  // Otherwise the read below would never meet the end of the pipe if the server fails before it
  // prints a line.
  close(ends[1]);
  close(log);
  std::string answer;
  for (char c; read(ends[0], &c, 1) == 1 && c != '\n';) answer += c;
  // Waits for the first line that the server prints. Afterwards the server can go on printing.
  if (answer.empty()) {
    std::ifstream log(logFile_);
    std::string reason;
    for (std::string words; std::getline(log, words);) reason = words;
    throw Error("the services don't start: " + (reason.empty() ? program : reason));
  }
  const Json addresses = Json::Parse(answer);
  // The order counts: Address and Post use ports_[0], so "api" must come first. A name that the
  // server doesn't give is passed over.
  for (const char* name : {"api", "realtime", "chat", "voice", "matches"}) {
    if (!addresses.Has(name)) continue;
    const std::string address = addresses[name].As<std::string>();
    ports_.push_back(static_cast<std::uint16_t>(std::stoi(address.substr(address.rfind(':') + 1))));
  }
}

Services::~Services() {
  kill(process_, SIGTERM);
  waitpid(process_, nullptr, 0);
}

std::string Services::Address(const std::string& host) const {
  return "http://" + host + ":" + std::to_string(ports_[0]) + "/config";
}

void Services::Die() const {
  // The process started here isn't the one to kill: its child is, and it must survive to start the
  // next one.
  const std::string parent = std::to_string(process_);
  pid_t process = 0;
  std::ifstream("/proc/" + parent + "/task/" + parent + "/children") >> process;
  if (process <= 0) throw Error("no services run");
  const std::string ready = folder_ + "/ready";
  // Were the old file still there, the wait below would end at once, before the new server is up.
  std::filesystem::remove(ready);
  kill(process, SIGKILL);
  while (!std::filesystem::exists(ready)) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  // The simulated time has waited for the killed process.
  SharedTime::Forget(process);
}

std::string Services::LastTextMessage() const {
  constexpr std::string_view words = "The code for the phone number";
  std::ifstream log(logFile_);
  std::string code;
  for (std::string line; std::getline(log, line);) {
    if (line.find(words) != std::string::npos) code = line.substr(line.rfind(' ') + 1);
  }
  if (code.empty()) throw Error("nobody was sent a code");
  return code;
}

void Services::SetClock(const std::string& time) const {
  constexpr std::int64_t day = 24 * 3600;
  constexpr std::string_view monday = "monday ";
  std::string offset = time;
  if (time.starts_with(monday)) {
    // Five weekly challenges follow each other again and again. The clock is set to a week with the first one, so that
    // tests always meet the same challenge.
    constexpr std::int64_t turns = 5 * 7 * day;
    // Day 4 after the start of 1970 was a Monday. On day 10, 6 days of the turn have passed, so
    // the clock goes 35 - 6 = 29 days ahead, to day 39, which is 35 + 4. "monday 1.5" adds 129600
    // seconds to that.
    const std::int64_t sinceFirst = (std::time(nullptr) - 4 * day) % turns;
    offset = std::to_string(turns - sinceFirst + std::llround(std::stod(time.substr(monday.size())) * day));
  }
  Post("clock", "{\"offset\":" + offset + "}");
}

void Services::Post(const std::string& path, const std::string& body) const {
  MainThreadQueue queue;
  http::Client client(queue);
  std::optional<http::Reply> reply;
  client.Send({.method = http::Method::Post,
               .url = "http://127.0.0.1:" + std::to_string(ports_[0]) + "/test/" + path,
               .body = body},
              [&](http::Reply received) { reply = std::move(received); });
  while (!reply) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    queue.Drain();
  }
  if (reply->status != 200) throw Error("the services don't take this: " + reply->message + reply->body);
}

}  // namespace veloria
