#include <sys/wait.h>

#include <array>
#include <atomic>
#include <csignal>
#include <numeric>
#include <thread>

#include "tests/server/Fixture.h"

namespace veloria::server {

// Services in a process of their own, which can be killed without warning.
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

TEST_F(ServicesTest, AKilledProgramKeepsEveryUploadItAnswered) {
  services.reset();
  Program program(options);
  const std::string api = program.addresses["api"].As<std::string>();
  constexpr int players = 8;
  std::array<std::string, players> tokens;
  std::array<std::atomic<int>, players> answered{};
  std::vector<std::thread> threads;
  for (int i = 0; i < players; ++i) {
    threads.emplace_back([&, i] {
      try {
        Client client(api);
        client.SignIn("device " + std::to_string(i));
        tokens[i] = client.token;
        for (int round = 1; round <= 1000; ++round) {
          const std::string record = R"({"data":"{\"round\":\")" + std::to_string(round) + R"(\"}"})";
          if (client.Send("PUT", "profile/", record).status == 200) answered[i] = round;
        }
      } catch (const Error&) {
        // The program was killed.
      }
    });
  }
  const auto total = [&] { return std::accumulate(answered.begin(), answered.end(), 0); };
  while (total() < 500) std::this_thread::yield();
  program.Kill();
  for (std::thread& thread : threads) thread.join();
  ASSERT_LT(total(), players * 1000) << "the program was killed too late to prove anything";

  Restart();
  for (int i = 0; i < players; ++i) {
    Client client = Api();
    client.token = services->Shared().configuration.ProductToken();
    const Json request = Json::Record{{"device_id", "device " + std::to_string(i)}};
    const std::string record = client.Send("POST", "register/", request.Write()).Data();
    EXPECT_GE(Json::Parse(record)["round"].As<int>(), answered[i]);
  }
}

}  // namespace veloria::server
