/*
 * Follows trades from their start to the server's answer, with the tests giving the answers. Make
 * stores a trade, takes its price and asks for it under a key; AskForOpen asks again for what is
 * still open. Ask only writes each question down, and a test later calls its onDone or onError,
 * also more than once for the same trade. The counters and the settings then show whether an
 * effect took place once. Kill starts the application anew on the same folder, so open trades must
 * come back from what was saved.
 */
#include "player/economy/Trades.h"

#include "player/PlayerData.h"
#include "player/economy/Economy.h"
#include "tests/Device.h"

namespace veloria {
namespace {

// Tests of purchases and rewards, which the game stores until the server has confirmed them. The tests themselves
// answer the requests.
class TradesTest : public Device {
 protected:
  struct Question {
    std::string key;
    Post::Callback onDone, onError;
  };
  // These are static because the registered functions have no test object to work on. They keep
  // their values from one test to the next, so the constructor resets them.
  static inline std::vector<Question> questions;
  static void Ask(const Json&, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
    questions.push_back({key, onDone, onError});
  }
  static inline int paid = 0;
  static inline int taken = 0;
  static inline int returned = 0;
  static void SetUpTestSuite() {
    Trades::Register("test", {.ask = Ask,
                              .pay = [](const Json& what) { paid += what["amount"].As<int>(); },
                              .done = [](const Json& what, const std::string&) { taken += what["amount"].As<int>(); },
                              .refused = [](const Json& what) { returned += what["amount"].As<int>(); },
                              .mayChange = [](const Json&, const std::string& reason) { return reason == "not yet"; }});
  }

  TradesTest() {
    questions.clear();
    paid = taken = returned = 0;
  }
  void Kill() const { Application::Start({.dataFolder = folder}); }
  static void Make(int amount) { Trades::Make("test", Json::Record{{"amount", amount}}); }
};

TEST_F(TradesTest, ATradeTakesPlaceOnceAlsoWhenTheGameEndsInBetween) {
  Make(5);
  Make(5);
  Kill();
  Trades::AskForOpen();
  Trades::AskForOpen();
  // Two questions come from Make and two from each AskForOpen. All six are answered, yet only the
  // first answer to each key counts: two trades of 5 bring 10, not 30.
  ASSERT_EQ(questions.size(), 6u);
  EXPECT_NE(questions[0].key, questions[1].key) << "the same twice is two trades";
  EXPECT_EQ(questions[2].key, questions[0].key);
  for (const Question& question : questions) question.onDone({});
  EXPECT_EQ(paid, 10);
  EXPECT_EQ(taken, 10);
  Kill();
  Trades::AskForOpen();
  EXPECT_EQ(questions.size(), 6u);
}

TEST_F(TradesTest, OnlyARefusalEndsATradeWithoutEffect) {
  Make(5);
  // None of these answers is final, so the trade stays open and nothing is given back. The last
  // one is kept open by mayChange, which says yes to its reason.
  for (const auto& [status, word] : {std::pair{"0", "Time out"},
                                     {"408", ""},
                                     {"429", ""},
                                     {"401", "token_expired"},
                                     {"503", ""},
                                     {"202", "already_processing"},
                                     {"403", R"({"banned":true})"},
                                     {"403", "not yet"}}) {
    questions.back().onError({.data = word, .response_type = status});
    EXPECT_EQ(Trades::CountOpen("test"), 1) << status;
  }
  EXPECT_EQ(returned, 0);
  Run(11);
  ASSERT_EQ(questions.size(), 2u) << "asked again by itself, once";
  // Both questions belong to the same trade. The first refusal closes it and gives back 5, and the
  // second finds nothing left to refuse.
  for (const Question& question : questions) question.onError({.data = "invalid_input", .response_type = "400"});
  EXPECT_EQ(returned, 5);
  EXPECT_EQ(Trades::CountOpen("test"), 0);
}

TEST_F(TradesTest, NothingIsAskedForThatAFullDiskWouldLose) {
  // Creates a folder with the name of the file in which the settings are saved. So saving fails, as on a full disk.
  std::filesystem::create_directory(folder + "/preferences.json.new");
  std::vector<Trades::State> told;
  Trades::Make("test", Json::Record{{"amount", 5}}, [&](Trades::State state, const auto&) { told.push_back(state); });
  Run(11);
  EXPECT_TRUE(questions.empty());
  EXPECT_THAT(told, testing::ElementsAre(Trades::State::Open));
  std::filesystem::remove(folder + "/preferences.json.new");
  Run(11);
  ASSERT_EQ(questions.size(), 1u);
  questions.back().onDone({});
  EXPECT_EQ(taken, 5);
}

TEST_F(TradesTest, AnOpenTradeMovesWithTheAccountAndBringsNothingTwice) {
  Trades::Register("box", {.ask = Ask, .done = [](const Json&, const std::string&) { Make(5), Make(5); }});
  Trades::Make("box", "box");
  const std::string uploaded = Preferences::GetString("savedata");
  // Sends the same stored request from two devices. The second device has got a copy of it before the first one
  // received the answer.
  for (int device = 0; device < 2; ++device) {
    PlayerData::InitialPrefsFromJson(uploaded);
    EXPECT_EQ(Trades::CountOpen("test"), 0);
    Trades::AskForOpen();
    // A copy is needed: onDone makes two more trades, and Ask adds them to the vector, which may
    // move its elements while the callback is still running.
    const Question box = questions.back();
    box.onDone({});
  }
  // Make asks for the box once. Each device then asks for the box and for the two trades that come
  // out of it, which gives 1 + 2 * 3 = 7. The first device's questions are at 1 to 3, the second's
  // at 4 to 6.
  ASSERT_EQ(questions.size(), 7u);
  EXPECT_EQ(questions[1].key, questions[0].key);
  EXPECT_NE(questions[2].key, questions[3].key);
  EXPECT_EQ(questions[5].key, questions[2].key) << "what follows is asked for by its own key again";
  EXPECT_EQ(questions[6].key, questions[3].key);
}

TEST_F(TradesTest, ThePriceIsStoredWithTheTradeAndTakenOnceForEach) {
  Trades::Register("paid",
                   {.ask = Ask,
                    .pay = [](const Json&) { Preferences::SetInt("purse", Preferences::GetInt("purse") - 5); },
                    .refused = [](const Json&) { Preferences::SetInt("purse", Preferences::GetInt("purse") + 5); },
                    .isSingle = true});
  Preferences::SetInt("purse", 20);
  Trades::Make("paid", "avatar");
  Trades::Make("paid", "avatar");  // the player taps the button for buying a second time, but pays only once
  EXPECT_EQ(Preferences::GetInt("purse"), 15);
  Kill();
  EXPECT_EQ(Preferences::GetInt("purse"), 15) << "what was sent is paid, whenever the game ends";
  Trades::AskForOpen();
  questions.back().onError({.data = "invalid_input", .response_type = "400"});
  EXPECT_EQ(Preferences::GetInt("purse"), 20);
}

TEST_F(TradesTest, TicketsOfAnOpenTradeCantBeSpentOnAnythingElse) {
  Trades::Register("held", {.ask = Ask, .held = [](const Json& tickets) { return tickets.As<int>(); }});
  Economy::SetTicket(100);
  Economy::SetTicketBlock(30);
  Trades::Make("held", 50);
  // The trade holds 50 of the 100, and the 30 blocked tickets count as at hand here. For a price
  // they don't, which leaves 20.
  EXPECT_EQ(Economy::TicketsAtHand(), 50) << "a bid may be raised with what it blocks";
  EXPECT_TRUE(Economy::CheckCanPayTicketPrice(20, false));
  EXPECT_FALSE(Economy::CheckCanPayTicketPrice(21, false));
  Trades::Make("held", 60);
  // 50 and 60 held are more than the 100 there are, so the result stops at 0 instead of -10.
  EXPECT_EQ(Economy::TicketsAtHand(), 0) << "what is free of charge can still be had";
  for (const Question& question : questions) question.onError({.data = "invalid_input", .response_type = "400"});
  EXPECT_EQ(Economy::TicketsAtHand(), 100);
}

}  // namespace
}  // namespace veloria
