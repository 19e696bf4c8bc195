/*
 * Kills the real server program in the middle of its work and checks what is left on the disk. The
 * first test compares the stored profiles with the uploads that were answered; the second repeats
 * interrupted requests until all gift codes are used. In both, the services of this process are
 * closed before a Program takes over the same options, and Restart opens them again for the last
 * checks.
 */
#include <array>
#include <atomic>
#include <numeric>

#include "server/players/Gifts.h"
#include "tests/server/Program.h"

namespace veloria::server {

TEST_F(ServicesTest, AKilledProgramKeepsEveryUploadItAnswered) {
  services.reset();
  Program program(options);
  const std::string api = program.addresses["api"].As<std::string>();
  constexpr int players = 8;
  std::array<std::string, players> tokens;
  // The threads write these numbers while the main thread adds them up, so they are atomic.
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
          // Only an answered round counts. The server may have stored one more whose answer got
          // lost, so the check at the end asks for at least this number.
          if (client.Send("PUT", "profile/", record).status == 200) answered[i] = round;
        }
      } catch (const Error&) {
        // The test kills the server at a random moment, so this request may fail.
      }
    });
  }
  const auto total = [&] { return std::accumulate(answered.begin(), answered.end(), 0); };
  // The kill waits for 500 answers in all and for one from each player, so that every profile has
  // something to lose.
  const auto isAnybodyWaiting = [&] { return std::find(answered.begin(), answered.end(), 0) != answered.end(); };
  while (total() < 500 || isAnybodyWaiting()) std::this_thread::yield();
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

TEST_F(ServicesTest, EveryGiftCodePaysOnceHoweverOftenTheProgramIsKilled) {
  constexpr int codes = 400;
  const auto useGift = [](Client& client, int code) {
    return client.Send("PUT", "gift/", Json(Json::Record{{"gift_id", "code" + std::to_string(code)}}).Write());
  };
  std::string token;
  {
    Client client = Api();
    client.SignIn("device");
    token = client.token;
    Core& core = services->Shared();
    core.database.Transaction([&] {
      for (int i = 0; i < codes; ++i) {
        players::CreateGift(core, {.version = "v", .reward = Json::Record{{"coin", 1}}}, "code" + std::to_string(i));
      }
    });
  }
  services.reset();

  int coins = 0;
  int kills = 0;
  // `code` moves on only after an answer. After a kill the next program therefore gets the same
  // code again, with the same key.
  for (int code = 0; code < codes;) {
    Program program(options);
    // The programs live 3 ms, then 8, then 13, so in the end one lives long enough to finish.
    std::thread killer([&program, wait = std::chrono::milliseconds(3 + kills * 5)] {
      std::this_thread::sleep_for(wait);
      program.Kill();
    });
    try {
      Client client(program.addresses["api"].As<std::string>());
      client.token = token;
      for (; code < codes; ++code) {
        // If the client repeats a request, it sends the same key again. By that key the server sees that it must not
        // carry out the request a second time.
        client.repeatKey = "use " + std::to_string(code);
        const Json gift = Json::Parse(useGift(client, code).Data());
        coins += gift["data"]["coin"].As<int>();
      }
    } catch (const Error&) {
      ++kills;
    }
    // The killer refers to `program`, so it must end before the program is destroyed.
    killer.join();
  }
  // Each code is worth one coin: fewer coins would mean a lost gift, more a gift paid twice.
  EXPECT_EQ(coins, codes);
  EXPECT_GT(kills, 0);

  Restart();
  Client client = Api();
  client.token = token;
  // This client sends no repeat key, so these count as new requests.
  for (int i = 0; i < codes; ++i) EXPECT_EQ(useGift(client, i).Data(), "already owned");
}

}  // namespace veloria::server
