/*
 * Keeps the game's picture of the tournament in step with the server and hands the player's points
 * on to be stored and sent. GetTournamentData fetches the ranking, whose metadata tells whether a
 * tournament is active, and then the server's time, from which Decide chooses the state. Decide
 * and TournamentFinished plan the next question through AskIn, so the cycle goes on while the game
 * is open. Points take the other way: Send stores them as a trade together with the start time of
 * their tournament, and the handler registered for that trade submits them or holds them back
 * according to the state.
 */
#include "player/tournament/TournamentManager.h"

#include "base/AtStart.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/launch/StartSteps.h"
#include "player/countdowns/TimeManager.h"
#include "player/economy/Trades.h"
#include "player/tournament/TournamentBoosterManager.h"
#include "services/backend/Social.h"
#include "ui/pictures/TextureUtil.h"

namespace veloria {

namespace {

using State = TournamentState;

constexpr const char* boardName = "tournament";
constexpr const char* timerName = "tournament";
constexpr std::chrono::seconds patience{60};
// How many seconds after a tournament's beginning or end the game asks the server, whose clock may be slow.
constexpr int moment = 2;

// The time at which the present tournament began. It is stored with all points that the player wins, so that points
// from an earlier tournament can be recognised.
std::string presentTournament;

// Empty until FetchBadge has downloaded a picture; until then BadgeIcon shows the built-in medal.
// It lives in a function so that it is created at its first use and not during static
// initialisation.
Picture& Badge() {
  static Picture badge;
  return badge;
}

// Throws instead of returning an empty time. Decide is called within a guard, so GetTournamentData
// answers an unreadable time with `onError`.
DateTime ReadTime(const std::string& text) {
  const std::optional<DateTime> time = DateTime::ParseUtc(text, storedDatePattern);
  if (!time) throw Error("\"" + text + "\" is no time");
  return *time;
}

// `points` come in without the booster. A multiplier of 0 means that no booster is active and
// leaves them as they are; with 1.5, 5 points become 7.5 and are cut to 7.
void Send(int points, const std::string& resourceName, bool show3dObjects, const std::string& tournament) {
  if (const float multiplier = TournamentBoosterManager::GetBoosterMultiplier(); multiplier > 0) {
    points = TruncateToInt(multiplier * static_cast<float>(points));
  }
  // Checked after the multiplication, so that an amount that has shrunk to 0 is dropped too.
  // Points won while no tournament is running aren't stored at all.
  if (!TournamentManager::isTournamentRunning || points <= 0) return;
  Trades::Make(
      "tournament_points",
      Json::Record{{"points", points}, {"resource", resourceName}, {"flies", show3dObjects}, {"of", tournament}});
}

// Has a name because a failed question, at the start or later from AskIn's timer, is reported to
// it.
const StartRequest isOneRunning("TournamentManager.Init", TournamentManager::Init);

// The name of the trade must be the one that Send uses, and the fields read here must be those
// that Send writes: `points`, `resource`, `flies` and `of`.
VELORIA_AT_START {
  Trades::Register(
      "tournament_points",
      {.ask =
           [](const Json& gain, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
             // Doesn't send the player's points yet if the game doesn't know which tournament is running. The points
             // are stored and sent later.
             const State state = TournamentManager::tournamentState;
             // Must come before the comparison below: until the first answer `presentTournament`
             // is empty, and stored points would look as if they came from another tournament.
             if (state == State::None || state == State::NoTournament) return onError({});
             // Points of an earlier tournament are refused here without asking the server, in the
             // form of a 409 answer. If they were stored with one start time and Decide has since
             // read another, they no longer count.
             if (gain["of"] != Json(presentTournament)) return onError({.data = "over", .response_type = "409"});
             Social::LeaderboardSubmitScore(boardName, gain["points"].As<int>(), onDone, onError, patience, key);
           },
       .done =
           [](const Json& gain, const std::string&) {
             // 30 points with the resource "win" are noted for the statistics as
             // "Tournament_Point_30_win". Nobody waits for that request, so its failure has no
             // effect on the points.
             const std::string points = gain["points"].As<std::string>();
             Social::AddClientResource("Tournament_Point_" + points + "_" + gain["resource"].As<std::string>(), {}, {});
             TournamentManager::counted.Invoke(gain["points"].As<int>(), gain["flies"].As<bool>());
           }});
}

}  // namespace

Picture TournamentManager::BadgeIcon() { return Badge() ? Badge() : Picture::Named("icons/medal"); }

int TournamentManager::SecondsLeft() { return TimeManager::instance ? TimeManager::instance->TimeLeft(timerName) : 0; }

// --- What the back end says ---

namespace {

// There is at most one planned question, as a new one replaces the old. Unlike in Init, a failure
// doesn't call SetNoTournament, so a tournament that is already known goes on.
void AskIn(int seconds) {
  constexpr const char* name = "tournament question";
  TimeManager& timers = *TimeManager::instance;
  if (timers.HasTimer(name)) timers.RemoveTimer(name);
  timers.AddTimer({.timerName = name, .timerDuration = seconds, .onComplete = [] {
                     TournamentManager::GetTournamentData([](const std::string&) {},
                                                          [] { isOneRunning.GotNoAnswer(); });
                   }});
}

}  // namespace

// Needs nothing from the ranking itself, because GetTournamentData has updated the state before it
// calls `onDone`.
void TournamentManager::Init() {
  GetTournamentData([](const std::string&) {},
                    [] {
                      SetNoTournament();
                      isOneRunning.GotNoAnswer();
                    });
}

// Calls one of the two functions when the answers are in; `onDone` gets the ranking as the server
// sent it, after the state was updated. The time of the server is asked for only if a tournament
// is active.
void TournamentManager::GetTournamentData(std::function<void(const std::string& board)> onDone,
                                          std::function<void()> onError) {
  const auto fail = [onError](const std::string& why) {
    log::Warning("GetTournamentData Err : " + why);
    onError();
  };
  Social::Leaderboard(
      boardName,
      [=](const Post::Respond& reply) {
        // Keeps its own copy of the ranking, since `reply` is only a reference and the time
        // arrives in a later answer.
        const auto decide = [=, board = reply.data](const Post::Respond& time) {
          const bool isRead = log::Guard("GetTournamentData", [&] { Decide(ReadTime(time.data), Json::Parse(board)); });
          isRead ? onDone(board) : onError();
        };
        // Has to run before `isTournamentActive` is looked at, because it reads that value from
        // the metadata.
        const bool isRead = log::Guard("GetTournamentData", [&] { GetLeaderBoardMetaData(Json::Parse(reply.data)); });
        if (!isRead) return onError();
        if (isTournamentActive) {
          return Social::GetServerTime(decide, [fail](const Post::Respond& error) { fail(error.data); }, patience);
        }
        SetNoTournament();
        onDone(reply.data);
      },
      [fail](const Post::Respond& error) { fail(error.data); }, patience);
}

// Entries that are missing from the metadata leave the present values untouched, so texts and
// percentages of an earlier answer stay in use.
void TournamentManager::GetLeaderBoardMetaData(const Json& board) {
  LeaderboardUtil::MetaData data;
  for (const Json& item : board["meta_data"].Entries()) {
    data.push_back({item["key"].As<std::string>(), item["value"].As<std::string>()});
  }
  const std::pair<const char*, std::string*> texts[] = {{"start_image_fa", &startImageUrl.fa},
                                                        {"start_image_en", &startImageUrl.en},
                                                        {"main_panel_img_url_fa", &mainPanelImageUrl.fa},
                                                        {"main_panel_img_url_en", &mainPanelImageUrl.en},
                                                        {"rules_fa", &rulesText.fa},
                                                        {"rules_en", &rulesText.en},
                                                        {"end_image_fa", &endImageUrl.fa},
                                                        {"end_image_en", &endImageUrl.en},
                                                        {"end_button_text_fa", &endButtonText.fa},
                                                        {"end_button_text_en", &endButtonText.en},
                                                        {"end_button_link", &endButtonLink}};
  for (const auto& [key, text] : texts) {
    if (auto value = LeaderboardUtil::TryGetMetaDataItemValue(data, key)) *text = *std::move(value);
  }
  // Only 1 makes the tournament active, and any other number ends that. Without the entry the old
  // value stays.
  if (const auto active = LeaderboardUtil::TryGetMetaItemIntValue(data, "active")) isTournamentActive = active == 1;
  for (const auto& [key, percent] : {std::pair("reward_ingame_donate_percent", &inGameDonatePercent),
                                     std::pair("reward_lose_game_percent", &inGameLosePercent)}) {
    *percent = LeaderboardUtil::TryGetMetaItemDoubleValue(data, key).value_or(*percent);
  }
  if (const auto url = LeaderboardUtil::TryGetMetaDataItemValue(data, "badge_icon_url")) FetchBadge(*url);
}

// Compares only times of the server, so a wrong clock on the device doesn't matter. For a
// tournament from 10:00 to 12:00, 9:59 gives PreStart, 11:00 Running and 12:01 End.
void TournamentManager::Decide(DateTime now, const Json& board) {
  const std::string startedAt = board["started_at"].As<std::string>();
  const DateTime start = ReadTime(startedAt), end = ReadTime(board["ended_at"].As<std::string>());
  const int seconds = board["expire"].As<int>();
  auto rewards = LeaderboardUtil::GetLeaderBoardCustomRewards(board);
  // Sets the tournament's state only after the whole answer of the server could be read. In the very second in which
  // the tournament begins or ends, the state stays as it was.
  if (now != start && now != end) {
    tournamentState = now < start ? State::PreStart : now < end ? State::Running : State::End;
    isTournamentRunning = tournamentState == State::Running;
  }
  presentTournament = startedAt;
  customRewards = std::move(rewards);
  if (tournamentState != State::End) CountDownTournamentTime(seconds);
  // Asks the server about the tournament again later. The game may still be open when the announced tournament begins,
  // or when the next one is announced.
  constexpr int announcements = 1800;
  // With 90 seconds to go, the next question follows in 92; in the second of the beginning, in 2.
  // While the tournament runs nothing is planned here, since TournamentFinished asks at its end.
  if (now <= start) {
    AskIn(static_cast<int>(start.SecondsSince(now)) + moment);
  } else if (now >= end) {
    AskIn(now == end ? moment : announcements);
  }
  changed.Invoke();
  // Comes with each answer during a tournament, but leads to a request only as long as the booster
  // isn't known.
  if (isTournamentRunning) TournamentBoosterManager::CheckTournamentBoosterState();
}

// Does nothing for the address whose picture is already shown.
void TournamentManager::FetchBadge(const std::string& url) {
  static std::string known;
  if (url.empty() || url == known) return;
  TextureUtil::DownloadTextureAsync(url, patience, {},
                                    [url](const Picture& picture) {
                                      // Noted only after the download has succeeded, so that the
                                      // next answer of the server tries a failed one again. Until
                                      // then the old badge stays.
                                      known = url;
                                      Badge() = picture;
                                      changed.Invoke();
                                    },
                                    {});
}

// The old countdown goes even if `seconds` is 0 or less; then none is running afterwards.
void TournamentManager::CountDownTournamentTime(int seconds) {
  TimeManager& timers = *TimeManager::instance;
  if (timers.HasTimer(timerName)) timers.RemoveTimer(timerName);
  if (seconds > 0) {
    timers.AddTimer({.timerName = timerName, .timerDuration = seconds, .onComplete = TournamentFinished});
  }
}

// Ends the tournament by the game's own countdown, before the server has confirmed it. The state
// is set before the events so that listeners already see the end, and from then on Send drops new
// points.
void TournamentManager::TournamentFinished() {
  isTournamentRunning = false;
  tournamentState = State::End;
  changed.Invoke();
  finished.Invoke();
  // Asks the server for the ranking just after the tournament has ended. Only this request makes the server determine
  // the winners and send them messages.
  AskIn(moment);
}

// Texts, rewards and the start time of the last tournament stay. Stored points are held back in
// this state and not refused.
void TournamentManager::SetNoTournament() {
  isTournamentActive = isTournamentRunning = false;
  tournamentState = State::NoTournament;
  changed.Invoke();
}

// --- Points ---

int TournamentManager::Points(int score, double percent) { return RoundHalfToEven(percent / 100 * score); }

// The percentage is rounded before the booster multiplies it: 5 at 50 percent is 2.5, rounded to
// the even 2, and a booster of 3 makes that 6.
void TournamentManager::SetScoreWithPercent(int score, double percent, const std::string& resourceName,
                                            bool show3dObjects) {
  Send(Points(score, percent), resourceName, show3dObjects, presentTournament);
}

void TournamentManager::SetScoreWithoutPercent(int score, const std::string& resourceName, bool show3dObjects) {
  Send(score, resourceName, show3dObjects, presentTournament);
}

}  // namespace veloria
