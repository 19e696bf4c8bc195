/*
 * Measures lists and pages of the social screens in a running game. Most benchmarks fill a screen
 * with made-up rows, fetch its ListView and hand it to People::Scroll, which times single frames
 * while the list moves. TournamentOpens and OpenProfile instead time how long a page takes to
 * appear, and begin the game anew before each measurement. The rows vary their pictures, borders
 * and numbers with the remainder of their index, so neighbours differ and each run shows the same
 * data.
 */
#include "bench/MainScene.h"
#include "social/boards/LeaderBoardScreen.h"
#include "social/clans/ClanPage.h"
#include "social/clans/ClansManager.h"
#include "social/clans/ClansScreen.h"
#include "social/friends/FriendsManager.h"
#include "social/friends/FriendsScreen.h"
#include "social/friends/UiFriendRequest.h"
#include "social/profile/ProfileManager.h"
#include "social/souvenirs/SouvenirPanelUIHelper.h"
#include "social/tournament/TournamentPage.h"
#include "ui/UIManager.h"

namespace veloria {

namespace {

// A running game whose player has an account. The account is set only after the game's start, since the game would
// otherwise look for servers that don't exist here.
struct People : MainScene {
  People() { Begin(); }
  void Begin() {
    // Removes the account that an earlier Begin has set, so that Load starts without one each
    // time, not just the first time.
    Preferences::Delete("client_id");
    Load();
    Preferences::SetString("client_id", "me");
    Preferences::SetString("CHAT_ADDRESS", "127.0.0.1:1");
  }
  // Measures frames while a list scrolls as fast as after a quick swipe.
  void Scroll(benchmark::State& state, ListView& list) {
    // Sets the speed anew before each frame, so that the list can't slow down during the
    // measurement.
    const auto move = [&] {
      list.velocity = {0, 3000};
      Frame();
    };
    // Runs the first frames before the measurement, since they also draw new pictures.
    for (int i = 0; i < 240; ++i) move();
    // With 600 iterations, the list moves for 240 + 600 = 840 frames, of which only the last 600
    // count.
    for (auto _ : state) move();
  }
};

void Friends(benchmark::State& state) {
  People scene;
  FriendsManager& friends = *FriendsManager::instance;
  friends.Open();
  for (int i = 0; i < 1000; ++i) {
    Friend& one = friends.friendsData.emplace_back();
    one.clientId = std::to_string(i);
    one.clientName = "Player_" + std::to_string(i);
    one.accept = "true";
    one.avatar = i % 58;
    // Runs from -1 to 5, so one friend in seven gets -1. The other lists here use the same
    // pattern.
    one.legendary = i % 7 - 1;
    // The message has to be created before its fields can be set through the arrow below.
    one.lastMessageData.emplace();
    one.lastMessageData->message = "سلام، یک دست حکم؟ " + std::to_string(i);
    one.lastMessageData->createdAt = models::DateTime::FromUnixMilliseconds(1'700'000'000'000 + i);
  }
  // The friends were put straight into the manager's data, so the event is raised by hand before
  // the list is scrolled.
  friends.changed.Invoke();
  scene.Scroll(state, UIManager::instance->GetObject().FindBelow<FriendsScreen>()->friendsController->List());
}
// The fixed number of iterations makes each run cover the same stretch of the list; otherwise the
// library would choose the number by the speed of the machine.
BENCHMARK(Friends)->Name("Frame/friends")->Unit(benchmark::kMicrosecond)->Iterations(600);

void ListOfClans(benchmark::State& state) {
  People scene;
  for (int i = 0; i < 1000; ++i) {
    Clan& clan = Clans::data.clansData.emplace_back();
    clan.clanId = std::to_string(i);
    clan.name = "ستاره‌های " + std::to_string(i);
    clan.bio = "هر شب ساعت 22 کنار هم هستیم";
    clan.flagIndex = i % 12;
    clan.borderIndex = i % 6;
    // The scores fall from 100,000 to 99,001, so the clans are already in descending order.
    clan.score = 100'000 - i;
  }
  ClansManager::instance->ShowClans();
  scene.Scroll(state, UIManager::instance->GetObject().FindBelow<ClansScreen>()->clans->List());
  // This data is static and outlives the scene, so it is emptied here; a later benchmark in the
  // same program would otherwise still find the thousand clans.
  Clans::data = {};
}
BENCHMARK(ListOfClans)->Name("Frame/clans")->Unit(benchmark::kMicrosecond)->Iterations(600);

void ClanMembers(benchmark::State& state) {
  People scene;
  Clan clan{.clanId = "1", .name = "Simorgh", .level = 50};
  for (int i = 0; i < 50; ++i) {
    // The two lists describe the same members and are filled in step: entry i of both belongs to
    // member i. Members 0, 5, 10 and so on are admins, ten in all.
    clan.membersData.push_back(
        {.clientId = std::to_string(i), .clanId = "1", .donate = i * 100, .isAdmin = i % 5 == 0});
    clan.membersExposeData.push_back(
        {.name = "Player_" + std::to_string(i), .avatar = i, .borderLevel = i * 3, .legendaryBorder = i % 7 - 1});
  }
  // The clan is shown first, since the next line looks for the ClanPage among the objects below
  // the UIManager.
  Panels::Page<ClansScreen>("clans/clans").ShowClan(clan);
  scene.Scroll(state, UIManager::instance->GetObject().FindBelow<ClanPage>()->members->List());
}
BENCHMARK(ClanMembers)->Name("Frame/clan-members")->Unit(benchmark::kMicrosecond)->Iterations(600);

void Rankings(benchmark::State& state) {
  People scene;
  Object& screen = Panels::Page("main/leaderboard");
  UIManager::instance->OpenPanel(screen);
  std::vector<BoardItem> items;
  for (int i = 0; i < 10000; ++i) {
    // The rewards alternate between 0 and 500 coins, so rows with and without a reward take turns.
    BoardItem& item = items.emplace_back(BoardItem{.score = 1'000'000 - i, .rank = i, .coinReward = i % 2 * 500});
    // Replaces the whole player, so the two borders have to be set after this line or they would
    // be lost.
    item.player = {.clientId = std::to_string(i), .name = "Player_" + std::to_string(i), .avatar = i % 58};
    item.player.border = i % 100;
    item.player.legendaryBorder = i % 7 - 1;
  }
  BoardList& rows = *screen.Get<LeaderBoardScreen>().rows;
  rows.LoadData(std::move(items));
  scene.Scroll(state, rows.List());
}
BENCHMARK(Rankings)->Name("Frame/rankings")->Unit(benchmark::kMicrosecond)->Iterations(600);

void Souvenirs(benchmark::State& state) {
  People scene;
  Object& screen = Panels::Page("gifts/souvenir-shop", "gifts");
  UIManager::instance->ShowOver(screen);
  std::vector<AssetBundlePack::Souvenir> souvenirs;
  for (int i = 0; i < 1000; ++i) {
    // The thousand rows share twenty ids, and every seventh has a remaining cap of 0, beginning
    // with the first.
    souvenirs.push_back(
        {.id = i % 20, .price = 100 * i, .maxCap = 500, .remainingCap = i % 7, .priceType = SouvenirPriceType::Coin});
  }
  SouvenirSaleList& rows = *screen.Get<SouvenirPanelUIHelper>().souvenirsController;
  rows.LoadData(std::move(souvenirs));
  scene.Scroll(state, rows.List());
}
BENCHMARK(Souvenirs)->Name("Frame/souvenirs")->Unit(benchmark::kMicrosecond)->Iterations(600);

// Makes the leaderboard of a tournament with fifty players who all win prizes.
Json TournamentBoard() {
  Json rows = Json::List(), coins = Json::List();
  for (int i = 0; i < 50; ++i) {
    const Json player = Json::Record{{"name", "Player_" + std::to_string(i)},
                                     {"client_id", std::to_string(i)},
                                     {"avatar", i % 58},
                                     {"boarder", i * 2},
                                     {"legendary_boarder", i % 7 - 1},
                                     {"tournament_booster_multiplier", i % 3}};
    rows.Add(Json::Record{{"score", 10'000 - i}, {"data", player}});
    // The prizes fall from 5000 coins for the first row to 100 for the last, in the same order as
    // the rows.
    coins.Add(100 * (50 - i));
  }
  // The player's own entry has no scores, and the position 60 below lies beyond the fifty rows of
  // the board.
  const Json own = Json::Record{{"scores", Json::List()}, {"data", Json::Record()}};
  return Json::Record{{"board", rows},
                      {"reward_list", coins},
                      {"custom_reward_types", Json::List()},
                      {"custom_reward_values", Json::List()},
                      {"client", own},
                      {"client_rewards", Json::List()},
                      {"pos", 60},
                      {"expire", 1000}};
}

TournamentPage& OpenTournament(const std::string& board) {
  TournamentPage& page = Panels::Page<TournamentPage>("main/tournament");
  // Fills the page before it is opened, so TournamentOpens times the reading of the board as well.
  page.Fill(board);
  UIManager::instance->OpenPanel(page.GetObject());
  return page;
}

void Tournament(benchmark::State& state) {
  People scene;
  scene.Scroll(state, OpenTournament(TournamentBoard().Write()).members->List());
}
BENCHMARK(Tournament)->Name("Frame/tournament")->Unit(benchmark::kMicrosecond)->Iterations(600);

void TournamentOpens(benchmark::State& state) {
  People scene;
  // The text is made once, outside the loop, so that writing it is not part of the measured time.
  const std::string board = TournamentBoard().Write();
  for (auto _ : state) {
    state.PauseTiming();
    scene.Begin();
    state.ResumeTiming();
    OpenTournament(board);
    // Draws one frame within the measured time, so the result also covers the work that opening
    // leaves to the next frame.
    scene.Frame();
  }
}
BENCHMARK(TournamentOpens)->Name("Tournament/open")->Unit(benchmark::kMillisecond);

// Measures the time from a tap on the player's own picture to the first frame of their profile page, which is built
// then.
void OpenProfile(benchmark::State& state) {
  People scene;
  for (auto _ : state) {
    // Loading the game takes no part in the result: the clock runs only from the call that opens
    // the page to the end of the first frame.
    state.PauseTiming();
    scene.Begin();
    state.ResumeTiming();
    ProfileManager::instance->OpenOwn();
    scene.Frame();
  }
}
BENCHMARK(OpenProfile)->Name("Profile/open")->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace veloria
