/*
 * Connects the seats, messages and sounds of the table with the one of two boards that is in play.
 * SetSeats chooses the board, and Side, ActiveHelper and AutoDice follow that choice; until then
 * they give the board for four. Messages go through SpeakIn, which points the news fields at a box
 * on the active side before the base class shows the text. Two flags limit the explanations to
 * once a game, and Clear resets them. Sounds come back from the boards through OnSound and end in
 * PlaySound.
 */
#include "games/ludo/table/ClassicLudoManager.h"

#include <limits>

#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Box.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "games/ludo/table/GameMapsVisualData.h"
#include "games/table/Player.h"
#include "player/PresentGame.h"
#include "services/settings/GameSettings.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ClassicLudoManager)

void ClassicLudoManager::Describe(Type& type) {
  TableView::Describe(type);
  VELORIA_FIELDS(ClassicLudoManager, sides, teamColors);
}

void ClassicLudoManager::Awake() {
  // Both boards are connected here, since the choice between them comes later and can change with
  // each call of SetSeats.
  for (const Ref<Object>& side : sides) {
    ClassicLudoUIHelper& board = *side->FindBelow<ClassicLudoUIHelper>();
    board.OnSound = [this](LudoSound sound, int index) { PlaySound(sound, index); };
    // The message that tells the player to roll disappears as soon as they have rolled. If the die rolls by itself, the
    // message stays long enough to be read.
    board.OnRoll.Add(*this, [this] { EndTableNews(); });
    board.OnNut.Add(*this, [this](int) { EndTableNews(); });
  }
}

ClassicLudoUIHelper& ClassicLudoManager::ActiveHelper() const { return *Side().FindBelow<ClassicLudoUIHelper>(); }

Toggle& ClassicLudoManager::AutoDice() const { return *Side().FindBelow<Toggle>(); }

void ClassicLudoManager::SetActiveClassicLudoHelper(const std::string& roomId, bool isTeamGame) {
  // The look depends on the board in use, and the colours below on the list of players, so
  // SetSeats has to come first.
  const VisualData& look = GameMapsVisualData::Get().GetMapData(roomId, isForSix_ ? 6 : 4, MapType::Mench);
  ActiveHelper().InitializeLudoBoard(look);
  // The setting is divided by 1000: 250 becomes a hop of 0.25.
  ActiveHelper().hopDuration = static_cast<float>(GameSettings::LudoMoveNutDelay()) / 1000;
  SetPlayersUIPlaces(isTeamGame);
}

// Colours the seats: by team in a game of teams, otherwise like the player's pieces. The symbol beside a player's name
// always keeps the colour of their pieces.
void ClassicLudoManager::SetPlayersUIPlaces(bool isTeamGame) {
  for (const Ref<Player>& player : players) {
    Object& seat = player->basePlayer->GetObject();
    // Players with index 0 and 2 get the first team colour, those with 1 and 3 the second.
    const Gradient color = isTeamGame ? Gradient(teamColors.at(static_cast<std::size_t>(player->index % 2)))
                                      : seat.Get("plate/sign").Get<Box>().fill;
    seat.Get("ring").Get<Box>().fill = color;
    seat.Get("plate").Get<Box>().border = color;
  }
}

void ClassicLudoManager::AskForRoll(bool isAgain, bool rollsByItself) {
  // The flag is set by any first request, even if no hint appears. If the die rolls by itself in
  // the first turn, the hint doesn't come up later in that game either.
  const bool isFirst = !std::exchange(hasAsked_, true);
  if (isAgain) {
    TellPlayer({.fa = "شش آوردید، دوباره تاس بیندازید", .en = "You rolled a 6, so roll again"});
  } else if (isFirst && !rollsByItself) {
    TellToDo({.fa = "روی تاس بزنید", .en = "Tap the die"});
  }
}

void ClassicLudoManager::AskForMove(const std::vector<int>& nuts, int dice) {
  ActiveHelper().ReadyNutsToPlay(0, nuts, dice);
  if (!std::exchange(hasOffered_, true)) TellToDo({.fa = "روی مهره بزنید تا حرکت کند", .en = "Tap a piece to move it"});
}

void ClassicLudoManager::SpeakIn(const char* box) {
  Animation& news = Side().Get(box).Get<Animation>();
  // If the box stays the same, the message in it isn't ended. Otherwise the old message is ended
  // while `tableNews` still points at its box.
  if (tableNews == &news) return;
  EndTableNews();
  tableNews = news;
  tableNewsText = news.GetObject().Get("tableNewsText").Get<Translation>();
}

void ClassicLudoManager::ShowTableNews(const Words& news) {
  SpeakIn("tableNews");
  TableView::ShowTableNews(news);
}

void ClassicLudoManager::TellPlayer(const Words& news) {
  SpeakIn("ownNews");
  // Calls the base class directly: the override in this class would switch back to the box for the
  // whole table.
  TableView::ShowTableNews(news);
}

void ClassicLudoManager::TellToDo(const Words& order) {
  TellPlayer(order);
  // The order stays until something ends it, such as the handlers for OnRoll and OnNut set in
  // Awake. It has to follow TellPlayer, which makes `tableNews` the player's own box.
  tableNews->Linger(std::numeric_limits<float>::infinity());
}

float ClassicLudoManager::LudoGameInitDuration() const {
  const ClassicLudoUIHelper& board = ActiveHelper();
  // The estimate doesn't depend on the number of pieces: a flight of 0.3 gives 3.9 seconds.
  return board.playNutCreateSequence ? board.nutInstantiateMoveDuration * 13 : 4;
}

// The places have to match Game::BoardSeat, which puts the second of two online players at corner
// 2. Otherwise a player's seat and pieces would be at different corners. There the choice depends
// on Settings::online, here on the game mode.
std::vector<int> ClassicLudoManager::PlacesFor(int count) const {
  // Seats two players opposite each other in online games; in offline games they are neighbours.
  if (count == 2 && PresentGame::gameMode != PresentGame::GameMode::Offline) return {0, 2};
  std::vector<int> places(static_cast<std::size_t>(count));
  for (std::size_t i = 0; i < places.size(); ++i) places[i] = static_cast<int>(i);
  return places;
}

void ClassicLudoManager::SetSeats(int count, int ownSeat) {
  // Must be set first, because Side reads it in the lines below. Four players use the first board,
  // five the second.
  isForSix_ = count > 4;
  players.clear();
  for (const Ref<Object>& side : sides) side->SetActive(side == &Side());
  for (Player* player : Side().AllBelow<Player>()) players.push_back(player);
  std::ranges::sort(players, {}, [](const Ref<Player>& player) { return player->index; });
  // Moves the news fields over to the board just chosen, as they may still point into the other
  // one.
  SpeakIn("tableNews");
  TableView::SetSeats(count, ownSeat);
}

void ClassicLudoManager::SetWatched(bool isWatched) {
  TableView::SetWatched(isWatched);
  constexpr float watchedSize = 0.8f;
  constexpr Vec2 upperEdge{0.5f, 0.87f};
  // Changes both boards, so that the setting still holds if SetSeats later chooses the other one.
  for (const Ref<Object>& side : sides) {
    side->SetPivot(isWatched ? upperEdge : Vec2{0.5f, 0.5f});
    side->SetLocalScale(isWatched ? watchedSize : 1);
    // Hides the switch for automatic rolling from spectators.
    side->FindBelow<Toggle>()->GetObject().SetActive(!isWatched);
  }
}

Words ClassicLudoManager::WordsFor(int count) const {
  const std::string number = std::to_string(count);
  return {.fa = number + " در خانه", .en = number + " home"};
}

void ClassicLudoManager::ShowTurn(std::optional<int> seat) {
  TableView::ShowTurn(seat);
  // No seat has the number -1, so without a turn all platforms stop dancing.
  ActiveHelper().ActivatePlayer(seat.value_or(-1));
}

void ClassicLudoManager::Clear() {
  TableView::Clear();
  for (const char* box : {"tableNews", "ownNews"}) Side().Get(box).SetActive(false);
  ActiveHelper().Reset();
  hasAsked_ = false;
  hasOffered_ = false;
}

void ClassicLudoManager::PlaySound(LudoSound sound, int index) const {
  AudioManager& audio = *AudioManager::instance;
  const auto play = [&](const char* name) {
    // A negative index stands for no particular sound and is passed on as an empty list.
    audio.PlayLudoAudio(name, index < 0 ? std::vector<int>() : std::vector<int>{index});
  };
  switch (sound) {
    case LudoSound::Roll:
      return audio.LudoRollDice();
    case LudoSound::Six:
      return play("RollSix");
    case LudoSound::NoMove:
      return play("NoMove");
    case LudoSound::Step:
      return play("NutMove");
    case LudoSound::Home:
      return play("NutWin");
    case LudoSound::Hit:
      return audio.LudoHitNut();
    case LudoSound::End:
      return play("EndGame");
    case LudoSound::Happy:
      return audio.PlayHappyLudoNutAudio();
  }
}

}  // namespace veloria
