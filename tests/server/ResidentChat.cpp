/*
 * Checks which chat lines the computer players understand, what they answer, and when they speak
 * or keep silent. The first two tests ask the phrases directly, without a chat or a clock. The
 * others tell a chat what people have written, and then ask it second by second whether somebody
 * wants to speak. Nothing waits for real time: the fixture's own clock goes into both calls, and
 * listening moves it on, so the steps of a test follow each other on one timeline.
 */
#include "server/talk/ResidentChat.h"

#include <gmock/gmock.h>

#include "server/configuration/Configuration.h"

namespace veloria::server::talk {
namespace {

using namespace std::chrono_literals;

// GoogleTest makes a new fixture for each test, so no test inherits another's clock or lines. The
// phrases are declared before the chat because members are initialised in that order, and the chat
// is built from them.
class ResidentChatTest : public testing::Test {
 protected:
  static std::shared_ptr<const Phrases> Town() {
    // Parsed once for the whole process, at first use, while the phrases are made anew for each
    // test.
    static const Json town = configuration::Configuration(configuration::Folder(), true).File("residents.json");
    return std::make_shared<Phrases>(town["chat"], town);
  }
  // Lists what the computer players in the chat say during this time, and when they say it.
  std::vector<std::pair<Clock::duration, ResidentChat::Remark>> Listen(Clock::duration time, bool hasListeners = true) {
    std::vector<std::pair<Clock::duration, ResidentChat::Remark>> said;
    // The clock stays where the loop leaves it, so the next step of a test happens after this
    // time. The end is not included: Listen(21s) asks 21 times, 0 to 20 seconds after the
    // beginning. The times noted count from this call.
    for (const Clock::time_point begin = now; now < begin + time; now += 1s) {
      if (const auto remark = chat.Speak(hasListeners, now)) said.emplace_back(now - begin, *remark);
    }
    return said;
  }
  // Passes over what they say of their own accord, where answered is empty. It moves the clock
  // like Listen.
  std::size_t AnswersIn(Clock::duration time) {
    const auto said = Listen(time);
    return std::ranges::count_if(said, [](const auto& one) { return !one.second.answered.empty(); });
  }

  Clock::time_point now{1000h};
  const std::shared_ptr<const Phrases> phrases = Town();
  ResidentChat chat{phrases, 1'800'000'000};
};

TEST_F(ResidentChatTest, ResidentsUnderstandFewThingsAndAnswerInTheSameLanguage) {
  // Each text comes with a pattern for its answers, or with null if nobody may answer. The
  // misspellings, such as "tikets" and "avatra", are part of the cases. Patterns like
  // "ine|well|Great" leave out a first letter, to fit both "Fine" and "fine".
  constexpr std::pair<const char*, const char*> cases[] = {{"سلام، شما واقعی هستید؟", "کامپیوتری"},
                                                           {"Hi! Are you real?", "computer player"},
                                                           {"are you bots?", "computer player"},
                                                           {"شلم چجوریه؟", "شلم"},
                                                           {"How do you play Hokm?", "Hokm"},
                                                           {"کی میاد بازی؟", "دعوتم|صدا"},
                                                           {"who wants to play uno", "nvite|call"},
                                                           {"سلامتی مهمه", nullptr},
                                                           {"آیا با آدم حرف می‌زنم؟", "کامپیوتری"},
                                                           {"Am I talking to a person?", "computer player"},
                                                           {"Where do you live?", "computer player"},
                                                           {"Shall we play Hokm now?", "all me|nvite me"},
                                                           {"الان حکم بازی کنیم؟", "صدام کن|دعوتم کن|صدام کنی"},
                                                           {"چطور باهات بازی کنم؟", "صدام کن|دعوتم کن|صدام کنی"},
                                                           {"سلام، من تازه‌کارم", "خوش اومدی|همسایه"},
                                                           {"شب بخیر", "شب"},
                                                           {"Bye everybody", "Bye|care|next time|Next time"},
                                                           {"How do I get coins?", "coins|gift|wheel"},
                                                           {"بلیت ندارم", "بلیت"},
                                                           {"How can I reach the next level?", "level"},
                                                           {"چطوری عضو اکیپ بشم", "درخواست"},
                                                           {"Where is the moon?", "know|knew|can't|idea"},
                                                           {"ماه کجاست?", "دونم|دونستم|بلد نیستم"},
                                                           {"Hello, how are you?", "ine|well|Great"},
                                                           {"بازی خوبی بود", nullptr},
                                                           {"How old are you?", "no age"},
                                                           {"That was the best game!", nullptr},
                                                           {"this is a line about nothing", nullptr},
                                                           {"حکم می زنی؟", "صدام کن|دعوتم کن|صدام کنی"},
                                                           {"کسی حکم می‌زنه؟", "دعوتم|صدا"},
                                                           {"اسممو چجوری عوض کنم", "مداد"},
                                                           {"chejuri sekke begiram", "سکه|جایزه|گردونه"},
                                                           {"how do i get more tikets", "ticket"},
                                                           {"can i change my naem or my avatra", "avatars"},
                                                           {"come to my talk room", "café"},
                                                           {"Can you teach me Four Stones?", "eleven"},
                                                           {"how do i send a gift to a friend", "profile"},
                                                           {"یه نفر بیاد حکم", "دعوتم|صدا"},
                                                           {"I lost four games in a row, any tips?", "practice"},
                                                           {"who is our leader", "crown"},
                                                           {"our leader is kind", nullptr},
                                                           {"", nullptr}};
  for (const auto& [text, sign] : cases) {
    const Phrases::Answers* const answers = phrases->AnswersTo(text);
    ASSERT_EQ(answers != nullptr, sign != nullptr) << text;
    // Every variant of an answer has to fit, not just one that a chat happens to choose. A new
    // variant for the question about tickets, for example, must contain "ticket".
    if (answers) EXPECT_THAT(answers->texts, testing::Each(testing::ContainsRegex(sign))) << text;
  }
}

TEST_F(ResidentChatTest, TheyReadOnlyTheBeginningOfALongLetter) {
  // Both texts have 15,005 characters, and differ only in where the greeting stands. The limit
  // lies somewhere before the end, and the test leaves open where.
  EXPECT_TRUE(phrases->AnswersTo("hello" + std::string(15'000, ' ')));
  EXPECT_FALSE(phrases->AnswersTo(std::string(15'000, ' ') + "hello"));
}

TEST_F(ResidentChatTest, AnEveningHearsALineAboutEveryTwoMinutesAndNoneTwice) {
  EXPECT_TRUE(Listen(1h, false).empty()) << "nobody is there";
  std::set<std::string> lines;
  // The chat's former lines count as heard, so the evening may not repeat those either.
  for (const ResidentChat::Remark& remark : chat.Former(6)) lines.insert(remark.words.en);
  const auto said = Listen(2h);
  // Two hours are 7200 seconds, so 50 to 70 lines mean one every 103 to 144 seconds on average.
  EXPECT_NEAR(static_cast<double>(said.size()), 60, 10);
  for (const auto& [time, remark] : said) EXPECT_TRUE(lines.insert(remark.words.en).second) << remark.words.en;
}

TEST_F(ResidentChatTest, WhoeverGreetsThemGetsOneAnswerSoonAndAtMostFourInFiveMinutes) {
  chat.OnWritten("Shirin", "1", "سلام", now);
  const auto said = Listen(21s);
  ASSERT_EQ(said.size(), 1u);
  EXPECT_EQ(said[0].second.answered, "1");
  EXPECT_GE(said[0].first, 5s);
  std::size_t answers = 1;
  // Eight greetings, 25 seconds apart, end 221 seconds after the first one. All of it lies within
  // five minutes, so the answer counted above leaves room for three more.
  for (int i = 0; i < 8; ++i) {
    chat.OnWritten("Shirin", "2", "hello", now);
    answers += AnswersIn(25s);
  }
  EXPECT_EQ(answers, 4u);
  // After this pause, all the answers above are older than five minutes.
  Listen(5min);
  chat.OnWritten("Shirin", "3", "hello", now);
  EXPECT_EQ(AnswersIn(21s), 1u);
}

TEST_F(ResidentChatTest, AQuestionThatNobodyUnderstandsIsAnsweredOnceInTenMinutes) {
  std::size_t answers = 0;
  for (int i = 0; i < 10; ++i) {
    chat.OnWritten("Shirin", "1", "Where is the moon?", now);
    // Each round lasts a minute, so the ten questions fill exactly ten minutes, and the next one
    // below comes when they are over.
    answers += AnswersIn(1min);
  }
  EXPECT_EQ(answers, 1u);
  chat.OnWritten("Shirin", "2", "Where is the moon?", now);
  EXPECT_EQ(AnswersIn(21s), 1u);
}

TEST_F(ResidentChatTest, InOtherChatsTheyOnlyAnswerAndWithOtherWords) {
  ResidentChat clan = chat.InAnotherChat();
  std::set<std::string> answers;
  for (ResidentChat* const one : {&chat, &clan}) {
    // The second chat gets its greeting a minute after the first, because both loops move the same
    // clock. Speak(false) keeps the residents from talking unasked, so the two remarks are the two
    // answers.
    one->OnWritten("Shirin", "1", "hello", now);
    for (const Clock::time_point end = now + 1min; now < end; now += 1s) {
      const auto remark = one->Speak(false, now);
      if (remark) EXPECT_TRUE(answers.insert(remark->words.en).second);
    }
  }
  EXPECT_EQ(answers.size(), 2u);
}

TEST_F(ResidentChatTest, TheyKeepOutWhileSeveralPeopleTalk) {
  chat.OnWritten("Shirin", "1", "سلام", now);
  // Two seconds are too short for an answer, which takes at least five. Shirin's greeting is
  // therefore still unanswered when Farhad writes, and his line must cancel that answer too.
  Listen(2s);
  chat.OnWritten("Farhad", "2", "سلام شیرین", now);
  EXPECT_TRUE(Listen(5min).empty());
  // Shirin's line is more than five minutes old by now, so Farhad counts as being alone.
  chat.OnWritten("Farhad", "3", "سلام", now);
  EXPECT_EQ(AnswersIn(21s), 1u);
}

}  // namespace
}  // namespace veloria::server::talk
