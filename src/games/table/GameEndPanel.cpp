#include "games/table/GameEndPanel.h"

#include "base/Numbers.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Box.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Language.h"
#include "engine/ui/Translation.h"
#include "games/progression/ExpManager.h"
#include "games/table/LevelPrizes.h"
#include "games/table/NameRow.h"
#include "games/table/Player.h"
#include "games/table/TableView.h"
#include "player/UnseenResult.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"
#include "ui/widgets/KeyPrice.h"

namespace veloria {

VELORIA_COMPONENT(GameEndPanel)

namespace {

constexpr float countSeconds = 0.9f;
constexpr float barSeconds = 0.6f;
constexpr std::size_t mostPlayers = 6;

// The colours of the rings around the players' pictures in the result of a game.
constexpr Color ours = Color::Hex(0x26C9C0), theirs = Color::Hex(0xF0566F), others = Color::Hex(0x8EA6FF);
constexpr Color best = Color::Hex(0xF8CB52);

}  // namespace

void GameEndPanel::Describe(Type& type) { VELORIA_OPERATIONS(GameEndPanel, PlayAgain, ChooseOther, GoToMenu); }

GameEndPanel& GameEndPanel::Open(Panel::Place place) {
  UIManager& ui = *UIManager::instance;
  const Ref<Object>& panel = ui.panels.at(place);
  ui.ShowOver(panel);
  GameEndPanel& opened = panel->Get<GameEndPanel>();
  opened.answer.reset();
  opened.otherMap.reset();
  if (place != Panel::Watched) opened.ShowOtherGames({});
  next_ = nullptr;
  return opened;
}

GameEndPanel* GameEndPanel::FindUnanswered() {
  const auto& panels = UIManager::instance->panels;
  for (const std::size_t place : {Panel::Win, Panel::Lose}) {
    if (place >= panels.size() || !panels[place] || !panels[place]->IsShown()) continue;
    GameEndPanel& panel = panels[place]->Get<GameEndPanel>();
    if (!panel.answer) return &panel;
  }
  return nullptr;
}

bool GameEndPanel::IsOpen() {
  const auto& panels = UIManager::instance->panels;
  return std::ranges::any_of(std::array{Panel::Win, Panel::Lose, Panel::Watched}, [&](std::size_t place) {
    return place < panels.size() && panels[place] && panels[place]->IsShown();
  });
}

GameEndPanel& GameEndPanel::WinGame(int reward, int fee, int cupValue, int expValue, bool onlineMode, bool isDraw,
                                    bool isTicketFee, int piggyTicketAmount) {
  GameEndPanel& panel = Open(Panel::Win);
  panel.GetObject().Get("party").SetActive(!isDraw);
  if (isDraw) {
    panel.SetTitle({.fa = "مساوی شد", .en = "It's a draw"});
  } else {
    panel.SetTitle({.fa = "پیروز شدید!", .en = "You won!"});
    PlaySound(AudioManager::instance->winGame);
  }
  const int vipCoins = onlineMode || isDraw ? 0 : VipManager::GetVipCoin(reward == 0 ? fee : reward);
  const bool paysTickets = onlineMode && isTicketFee;
  panel.Show({.coins = {paysTickets ? 0 : reward, vipCoins},
              .tickets = {paysTickets ? reward : 0},
              .exp = {expValue, VipManager::GetVipXp(expValue)},
              .cups = {cupValue, VipManager::GetVipCup(cupValue)},
              .piggyTickets = {piggyTicketAmount}});
  return panel;
}

GameEndPanel& GameEndPanel::LoseGame(int expValue) {
  GameEndPanel& panel = Open(Panel::Lose);
  PlaySound(AudioManager::instance->loseGame);
  panel.Show({.exp = {expValue, VipManager::GetVipXp(expValue)}});
  return panel;
}

void GameEndPanel::ShowPlayers(const TableView& table, std::optional<std::array<int, 2>> points,
                               std::optional<int> winner, const std::vector<int>& counts) {
  ShowAudience(table.audience);
  // If two teams have played, the score is shown in the middle, with one team on either side. Otherwise all players are
  // shown in a row, and the player at this device comes first.
  const std::vector<int> seats = table.Seats();
  using Order = std::array<std::size_t, mostPlayers>;
  const Order order = points ? Order{0, 2, 1, 3, 4, 5} : Order{0, 1, 2, 3, 4, 5};
  const float count = static_cast<float>(seats.size());
  const float width = std::min((points ? 440 : 572) / count, 130.0f);
  const float score = points ? 128 : 0;
  // The pictures of the players stand in a row. This is the horizontal distance from the middle of the panel to the
  // picture that is placed next.
  float middle = (width - width * count - score) / 2;
  std::vector<NameInRow> names;
  for (std::size_t i = 0; i < mostPlayers; ++i) {
    Object& place = GetObject().Get("player0" + std::to_string(i + 1));
    if (i == 2) middle += score;
    place.SetActive(order[i] < seats.size());
    if (order[i] >= seats.size()) continue;
    const int seat = seats[order[i]];
    const Player& player = table.Seat(seat);
    place.SetSize({width, place.Size().y});
    place.Get("face").Get<Image>().picture = player.basePlayer->avatarImage->picture;
    Text& name = place.Get("player").Get<Text>();
    name.text = player.name;
    names.push_back({&name, middle});
    middle += width;
    place.Get("crown").SetActive(seat == winner);
    const bool isCounted = static_cast<std::size_t>(seat) < counts.size();
    place.Get("count").SetActive(isCounted);
    if (isCounted) {
      place.Get("countText").Get<Translation>().Set(table.WordsFor(counts[static_cast<std::size_t>(seat)]));
    }
    const bool isOurs = points ? i < 2 : i == 0;
    place.Get("ring").Get<Box>().fill = seat == winner ? best : isOurs ? ours : points ? theirs : others;
  }
  FitNames(names, 290);
  GetObject().Get("score").SetActive(points.has_value());
  if (!points) return;
  const std::array texts = {std::to_string((*points)[0]), std::to_string((*points)[1])};
  // Makes the score's text smaller the more digits it has, so that up to four digits fit between the players' pictures.
  const std::size_t digits = std::max(texts[0].size(), texts[1].size());
  const float scoreSize = digits > 1 ? 92 / static_cast<float>(digits) : 58;
  for (const std::size_t team : {0, 1}) {
    Text& score = GetObject().Get(team == 0 ? "ours" : "theirs").Get<Text>();
    score.text = texts[team];
    score.fontSize = scoreSize;
  }
  GetObject().Get("colon").Get<Text>().fontSize = scoreSize * 0.76f;
}

void GameEndPanel::ShowPlayers(const TableView& table, const models::GameResultData& result) {
  const auto& points = result.points;
  ShowPlayers(table, points.size() == 2 ? std::optional(std::array{points[0], points[1]}) : std::nullopt,
              result.winner < 0 ? std::nullopt : std::optional<int>(result.winner),
              {result.counts.begin(), result.counts.end()});
  UnseenResult::Forget();
  shown.Invoke(result);
}

void GameEndPanel::ShowAudience(const std::optional<models::Audience>& audience) {
  Object& row = GetObject().Get("audience");
  row.SetActive(audience.has_value());
  if (!audience) return;
  row.Get("visitors").Get<Text>().text = FormatInteger(audience->visitors);
  row.Get("donations").Get<Text>().text = FormatInteger(audience->donations);
  row.Get("predictions").Get<Text>().text = FormatInteger(audience->predictions);
}

void GameEndPanel::SetTitle(const Words& words) { GetObject().Get("title").Get<Translation>().Set(words); }

void GameEndPanel::ShowFee(int fee, bool isInCoins, bool isSettled) {
  fee_ = fee;
  isFeeInCoins_ = isInCoins;
  GetObject().Get("fee").Get<KeyPrice>().Show(isSettled ? fee : 0, isInCoins);
}

void GameEndPanel::ShowOtherGames(const Company& company) {
  company_ = company;
  GetObject().Get("other").SetActive(company.people > 1);
}

void GameEndPanel::ChooseOther() {
  OtherGames::Open(company_, [panel = Ref(this)](const OnlineGameModeInfo& map) {
    // A friend's invitation may have led the player away meanwhile.
    if (!panel || !panel->IsShown() || panel->answer) return;
    panel->otherMap = map;
    panel->PlayOn(map.pay, map.coinFee);
  });
}

void GameEndPanel::PlayOn(int fee, bool isInCoins) {
  const bool canPay = Economy::CanPay(fee, isInCoins);
  answer = canPay ? Answer::Again : Answer::Menu;
  if (!canPay) UIManager::instance->StartRoutine(TellOfMissing(fee, isInCoins));
}

// A player who can't pay for another game is brought to the menu and told so there, because the shop can't be opened
// from the table.
Routine GameEndPanel::TellOfMissing(int fee, bool isInCoins) {
  const WindowTurn turn(WindowTurn::Rank::WayBack);
  co_await turn.ComesBeforeGame();
  if (turn.HasCome()) Economy::CheckCanPay(fee, isInCoins);
}

void GameEndPanel::LeaveFor(std::function<void()> next) {
  GameEndPanel* const result = FindUnanswered();
  if (!result) return next();
  next_ = std::move(next);
  result->answer = Answer::Again;
}

std::shared_ptr<void> GameEndPanel::AwaitNext() {
  const auto awaited = std::make_shared<bool>(true);
  awaited_ = awaited;
  return awaited;
}

void GameEndPanel::BeginNext(std::function<void()> begin) {
  // A friend's invitation that the player has accepted doesn't wait for the answer to another one.
  if (next_) return std::exchange(next_, nullptr)();
  UIManager& ui = *UIManager::instance;
  const auto isNext = [] { return WindowTurn::IsNext(WindowTurn::Rank::WayBack); };
  // If a friend is inviting the player to a table, the next game begins only after the player has answered. Without an
  // invitation, or if the player is already on their way to a game, it begins at once.
  if (isNext() || ui.IsOnTheWay()) return begin();
  ui.StartRoutine([&ui, isNext, begin = std::move(begin), page = ui.Topmost()]() -> Routine {
    const WindowTurn turn(WindowTurn::Rank::WayBack);
    co_await Until(isNext);
    // The player has answered the friend's invitation. The next game only begins if the player hasn't started anything
    // else in the meantime.
    if (!ui.IsOnTheWay() && ui.Topmost() == page) begin();
  });
}

void GameEndPanel::Show(const Result& result) {
  bool hasPrizes = false;
  for (const auto& [name, prize] : Prizes(result)) {
    Object& box = GetObject().Get(name);
    const bool isWon = prize.value + prize.vip > 0;
    hasPrizes |= isWon;
    box.SetActive(isWon);
    Object& vip = box.Get("vip");
    vip.SetActive(prize.vip > 0);
    vip.Get("label").Get<Text>().text = "VIP +" + FormatInteger(prize.vip);
  }
  // If the player has won nothing, the part of the panel for prizes is hidden, and the panel becomes smaller.
  GetObject().Get("rewardsTitle").SetActive(hasPrizes);
  GetObject().Get("panel").SetSize({620, hasPrizes ? 832.0f : 560.0f});
  ShowLevel(0);
  StartRoutine(CountUp(result));
}

std::array<std::pair<const char*, GameEndPanel::Prize>, 5> GameEndPanel::Prizes(const Result& result) {
  return {{{"coins", result.coins},
           {"tickets", result.tickets},
           {"exp", result.exp},
           {"cups", result.cups},
           {"piggyTickets", result.piggyTickets}}};
}

Routine GameEndPanel::CountUp(Result result) {
  for (float past = 0; past < countSeconds; past += Time::DeltaTime()) {
    Write(result, past / countSeconds);
    co_await NextFrame();
  }
  Write(result, 1);
  const int gained = result.exp.value + result.exp.vip;
  for (float past = 0; past < barSeconds; past += Time::DeltaTime()) {
    ShowLevel(static_cast<int>(static_cast<float>(gained) * past / barSeconds));
    co_await NextFrame();
  }
  ShowLevel(gained);
}

void GameEndPanel::ShowLevel(int gained) {
  const int before = ExpManager::instance->CurrentExp();
  const int full = ExpManager::CurrentLvl().maxValue;
  const int now = std::min(before + gained, full);
  const int level = Economy::Level();
  const bool isHighest = ExpManager::CurrentLvl().lastLvl;
  const bool isReached = now == full && !isHighest;
  const int reached = std::max(ExpManager::instance->LevelAfter(gained), level + 1);
  const Words promise = isReached ? PromiseOf(reached + 1) : Words();
  // A promise is too long for a part of the bar, so all of the bar is gold below its dark letters.
  FillBar(promise.en.empty() ? before : 0, now, full,
          promise.en.empty() ? Words::Same(FormatInteger(now) + " / " + FormatInteger(full)) : promise);
  Object& row = GetObject().Get("level");
  const std::string next = std::to_string(reached);
  const std::string present = isReached ? next : std::to_string(level);
  row.Get("levelText").Get<Translation>().Set({.fa = "سطح " + present, .en = "Level " + present});
  row.Get("missing").SetActive(!isReached);
  row.Get("reached").SetActive(isReached);
  Translation& missing = row.Get("missing").Get<Translation>();
  if (isHighest) {
    missing.Set({.fa = "بالاترین سطح", .en = "Highest level"});
  } else if (isReached) {
    row.Get("reachedText")
        .Get<Translation>()
        .Set({.fa = "به سطح " + next + " رسیدید!", .en = "You reached level " + next + "!"});
  } else {
    const std::string points = FormatInteger(full - now);
    const Words prizes = PrizesOf(level + 1);
    const std::string colon = prizes.en.empty() ? "" : ": ";
    missing.Set({.fa = points + " امتیاز تجربه تا سطح " + next + colon + prizes.fa,
                 .en = points + " experience to level " + next + colon + prizes.en});
  }
}

void GameEndPanel::FillBar(int before, int now, int full, const Words& words) {
  Object& row = GetObject().Get("level");
  const auto show = [&](const char* name, int value) {
    Bar& bar = row.Get(name).Get<Bar>();
    bar.maximum = static_cast<float>(full);
    bar.Set(static_cast<float>(value));
  };
  show("before", before);
  show("gained", now);
  row.Get("progress").Get<Translation>().Set(words);
  // Letters on the gold part are dark, and all others light: those on blue, and on what the player had before.
  Text& label = row.Get("progress").Get<Text>();
  const Rect room = label.GetObject().LocalRect();
  const auto place = [&](int value) {
    const float part = static_cast<float>(value) / static_cast<float>(full);
    return room.x + room.width * (IsRightToLeft() ? 1 - part : part);
  };
  const auto [left, right] = std::minmax({place(before), place(now)});
  label.ground = {left, right, Color::Hex(0x4A2505)};
}

void GameEndPanel::Write(const Result& result, float part) {
  for (const auto& [name, prize] : Prizes(result)) {
    const double value = part < 1 ? std::floor(static_cast<double>(prize.value) * part) : prize.value;
    GetObject().Get(name).Get("number").Get<Text>().text = "+" + FormatNumber(value, 0);
  }
}

}  // namespace veloria
