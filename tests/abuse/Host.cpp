/*
 * Runs the services as a child process over a fresh temporary folder, learns their addresses from
 * a file they write, and measures them from outside through /proc. `IsAlive` also collects a child
 * that has ended, so it is asked before each signal. The destructor removes the folder and the log
 * in it.
 */
#include "tests/abuse/Host.h"

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstring>
#include <fstream>
#include <iterator>
#include <thread>

#include "base/Error.h"

namespace veloria::abuse {

namespace {

// A file that can't be opened reads as empty, so callers may ask for one that isn't there yet.
std::string ReadText(const std::filesystem::path& file) {
  std::ifstream stream(file);
  return {std::istreambuf_iterator<char>(stream), {}};
}

}  // namespace

std::ostream& operator<<(std::ostream& out, const Use& use) {
  return out << std::lround(use.megabytes) << " MB, " << use.files << " files, " << use.threads << " threads";
}

Host::Host(const std::filesystem::path& program) {
  char pattern[] = "/tmp/veloria-abuse-XXXXXX";
  folder_ = mkdtemp(pattern);
  const std::string log = folder_ / "log", data = folder_ / "data", page = folder_ / "page";
  std::filesystem::create_directory(page);
  std::ofstream(page + "/music.mp3") << std::string(musicSize, 'x');
  process_ = fork();
  if (process_ == 0) {
    // Linux sends this signal when the thread that forked ends, not just the whole process, so
    // that thread has to live as long as the services are needed.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    const int file = open(log.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
    dup2(file, STDOUT_FILENO);
    dup2(file, STDERR_FILENO);
    // The system gets back what is free again, so that one can see how much the services really take.
    setenv("MALLOC_MMAP_THRESHOLD_", "32768", 1);
    setenv("MALLOC_TRIM_THRESHOLD_", "65536", 1);
    // Other machines may come, too, so the services have a certificate, and speak TLS with whoever wants it.
    execl(program.c_str(), program.c_str(), "--port", "0", "--bind", "0.0.0.0", "--data", data.c_str(), "--page",
          page.c_str(), "--people", "--match-server", nullptr);
    // Reached only if `execl` failed. Unlike `exit`, this doesn't flush buffers or run exit
    // handlers copied from the parent.
    _exit(127);
  }
  for (int i = 0; i < 6000 && addresses_.IsNull() && IsAlive(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    const std::string ready = ReadText(folder_ / "data/ready");
    // Without a closing brace at its end, the file is missing or only partly written, and is read
    // again 10 ms later, for about a minute in all.
    if (ready.ends_with("}")) addresses_ = Json::Parse(ready);
  }
  if (addresses_.IsNull()) throw Error("The services don't start:\n" + Log());
}

Host::~Host() {
  if (IsAlive()) {
    kill(process_, SIGKILL);
    waitpid(process_, nullptr, 0);
  }
  std::filesystem::remove_all(folder_);
}

std::uint16_t Host::Port(std::string_view name) const {
  const std::string address = Address(name);
  return static_cast<std::uint16_t>(std::stoi(address.substr(address.find(':', 5) + 1)));
}

Use Host::Now() const {
  const std::filesystem::path place = "/proc/" + std::to_string(process_);
  Use use;
  std::istringstream status(ReadText(place / "status"));
  for (std::string line; std::getline(status, line);) {
    if (line.starts_with("VmRSS:")) use.megabytes = std::stod(line.substr(6)) / 1024;
    if (line.starts_with("Threads:")) use.threads = std::stoi(line.substr(8));
  }
  std::error_code gone;
  for (auto file = std::filesystem::directory_iterator(place / "fd", gone); !gone && file != end(file);
       file.increment(gone)) {
    // Descriptors can close during the count. A link that can't be read any more gives an empty
    // name and still counts.
    std::error_code closed;
    if (read_symlink(file->path(), closed).filename().string().find(".db") == std::string::npos) ++use.files;
  }
  // The program's name stands in brackets, before twelve more fields and the times.
  const std::string facts = ReadText(place / "stat");
  std::istringstream fields(facts.substr(std::min(facts.rfind(')') + 1, facts.size())));
  std::string skipped;
  // These run from the state to the page faults. User and system time follow, in clock ticks.
  for (int i = 0; i < 11; ++i) fields >> skipped;
  double own = 0, system = 0;
  fields >> own >> system;
  use.seconds = (own + system) / static_cast<double>(sysconf(_SC_CLK_TCK));
  return use;
}

bool Host::IsCalmAgain(const Use& before) const {
  constexpr int fewFiles = 5, fewThreads = 2;
  // Up to 600 looks, 100 ms apart, give the services about a minute. Memory isn't compared.
  for (int i = 0; i < 600; ++i) {
    const Use now = Now();
    if (now.files <= before.files + fewFiles && now.threads <= before.threads + fewThreads) return true;
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
  }
  return false;
}

bool Host::IsAlive() {
  // `waitpid` hands over an ended child just once, so its status is kept for `End`. The id becomes
  // 0, since the system may give the old one to another process.
  if (process_ > 0 && waitpid(process_, &status_, WNOHANG) == process_) process_ = 0;
  return process_ > 0;
}

std::string Host::End() {
  if (IsAlive()) kill(process_, SIGTERM);
  for (int i = 0; i < 3000 && IsAlive(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  if (IsAlive()) return "they don't end";
  if (WIFSIGNALED(status_)) return std::string("they crashed: ") + strsignal(WTERMSIG(status_));
  return WEXITSTATUS(status_) == 0 ? "" : "they ended with " + std::to_string(WEXITSTATUS(status_));
}

std::string Host::Log() const {
  const std::string text = ReadText(folder_ / "log");
  // Of 5000 bytes this skips 3000; a log of 300 bytes is returned whole.
  return text.substr(text.size() - std::min<std::size_t>(text.size(), 2000));
}

}  // namespace veloria::abuse
