/*
 * Runs a Ludo game on the device, with the player on seat 0 and the computer on the other seats.
 * StartGame and ResumeGame both reset the table, fill game_, set the dice and then play Begin,
 * which prepares the board and goes on to the turns. The player's taps and the automatic die reach
 * the rules through Choose, while Show plays the resulting events on the board. diceSeat_
 * remembers who holds the die, so that it is handed over only when the seat changes.
 */
#include "games/ludo/table/OfflineLudoHelper.h"

#include "base/AtStart.h"
#include "engine/Describe.h"
#include "engine/draw/Window.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Toggle.h"
#include "games/ludo/rules/Dice.h"
#include "games/ludo/table/ClassicLudoManager.h"
#include "games/ludo/table/DiceBoardHelper.h"
#include "games/ludo/table/GameMapsVisualData.h"
#include "games/ludo/table/LudoCameraManager.h"
#include "games/ludo/table/LudoRecord.h"
#include "games/table/LuckyCards.h"
#include "games/table/OfflineGames.h"
#include "games/table/OfflineRoomManager.h"
#include "games/table/Player.h"
#include "player/PresentGame.h"
#include "player/economy/Economy.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/packs/AssetBundleManager.h"
#include "services/settings/GameSettings.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using namespace rules::ludo;

VELORIA_COMPONENT(OfflineLudoHelper)

namespace {

// The board is a single large drawing, which takes a phone seconds.
void DrawBoardAhead(const MapInfo& map) {
  // Five players also get the board with six corners, since there are just two shapes.
  const int corners = map.playersCount > 4 ? 6 : 4;
  for (const Picture& surface : GameMapsVisualData::Get().GetMapData(map.id, corners, map.mapType).textures) {
    Window::DrawAhead(surface);
  }
}

VELORIA_AT_START { OfflineGames::Register(models::MapType::Mench, "tables/ludo", DrawBoardAhead); }

}  // namespace

void OfflineLudoHelper::Describe(Type& type) { VELORIA_OPERATIONS(OfflineLudoHelper, OnClickAutoDice); }

// Listens to all boards below this object, not just the active one, because Begin picks the board
// for the chosen map later.
void OfflineLudoHelper::Awake() {
  for (ClassicLudoUIHelper* board : GetObject().AllBelow<ClassicLudoUIHelper>()) {
    board->OnRoll.Add(*this, [this] { Roll(); });
    board->OnNut.Add(*this, [this](int nut) {
      // The click sounds only if the choice is accepted, so a tap on a piece at the wrong moment
      // stays silent.
      if (Choose(MoveNut{nut})) AudioManager::instance->PlayLudoAudio("NutClick");
    });
  }
}

// --- Beginning and end ---

void OfflineLudoHelper::StartGame() {
  if (!GameSettings::IsFirstOfflineClassicLudoStartGASend()) {
    EventUtil::SendEvent("First_Offline_Classic_Ludo_Game_Started");
    GameSettings::SetFirstOfflineClassicLudoStartGASend();
  }
  // Stops the previous game and clears its table before game_ is replaced, since running routines
  // read game_.
  ResetGame();
  const OfflineGameModeInfo& map = *OfflineStart::instance->currentGameModeInfo;
  const Settings settings = SettingsOf(map.playersCount, map.winCondition, map.ludoGameType);
  // A lucky player begins. Otherwise each seat can be drawn, as the upper bound of the range is
  // not included.
  firstSeat_ = LuckyCards::instance->isLucky ? 0 : Chance().Range(0, settings.seats);
  game_ = Game(settings, firstSeat_);
  if (auto meta = OfflineRoomManager::GetRoomMetaData()) {
    const std::vector<Object3dProductData>& dice = Catalogues::Get().DicesData;
    meta->diceIndexes.clear();
    // Draws one die for each computer player, so four seats give three ids, and the id for a seat
    // stands at index seat - 1. They are stored with the room so that a resumed game shows the
    // same dice.
    for (int seat = 1; seat < settings.seats; ++seat) {
      const int drawn = Chance().Range(0, static_cast<int>(dice.size()));
      meta->diceIndexes.push_back(dice.at(static_cast<std::size_t>(drawn)).id);
    }
    OfflineRoomManager::SetRoomMetaData(*meta);
    SetDice(meta->diceIndexes);
  }
  Save();
  Play(Begin());
}

void OfflineLudoHelper::ResumeGame(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round) {
  ResetGame();
  // Must come before SetDice, which takes the number of seats from game_.
  game_ = FromRecord(round, SettingsOf(meta.playersCount, meta.roomCondition, meta.ludoGameType));
  firstSeat_ = round.hakemPlayerIndex;
  SetDice(meta.diceIndexes);
  Play(Begin());
}

void OfflineLudoHelper::ResetGame() {
  Stop();
  Table().Clear();
  // No seat holds the die now, so the next PassDice hands it over even if the same seat begins
  // again.
  diceSeat_ = -1;
}

Routine OfflineLudoHelper::Begin() {
  ClassicLudoManager& table = Table();
  table.SetActiveClassicLudoHelper(OfflineStart::instance->currentGameModeInfo->id, game_.settings.isFriendly);
  table.AutoDice().SetSilently(AutoDice());
  ClassicLudoUIHelper& board = table.ActiveHelper();
  board.cameraManager->BeginGame();
  co_await board.CreateNuts(game_);
  // A resumed game can stand between a roll and its move. The die then lies with that seat and
  // shows its number at once, without being handed over or rolled again.
  if (game_.table.phase == Phase::Move) {
    diceSeat_ = game_.table.turn;
    board.SetActiveDiceData(diceSeat_, table.Seat(diceSeat_).basePlayer->diceId);
    board.dice->InstantlyRotateDice(game_.table.dice);
  }
  co_await PlayOn();
}

// --- Moves ---

void OfflineLudoHelper::SetDice(const models::List<std::int32_t>& diceIndexes) const {
  for (int seat = 0; seat < game_.settings.seats; ++seat) {
    // For seat 0 this wraps around to a huge number, but that seat takes the first branch and
    // never uses it. With the ids 7 and 9, seat 1 gets 7, seat 2 gets 9 and seat 3 falls back to
    // 0.
    const std::size_t drawn = static_cast<std::size_t>(seat) - 1;
    Table().Seat(seat).basePlayer->diceId = seat == 0                    ? Preferences::GetInt("selecteddiceid")
                                            : drawn < diceIndexes.size() ? diceIndexes[drawn]
                                                                         : 0;
  }
}

Routine OfflineLudoHelper::PassDice(int seat) {
  // Records the new holder and compares with the old one in a single step, so diceSeat_ is already
  // right while the handover is still being shown.
  if (std::exchange(diceSeat_, seat) == seat) co_return;
  co_await Table().ActiveHelper().PassDice(seat, Table().Seat(seat).basePlayer->diceId);
}

// The die moves only before a roll. In the move phase this seat already has it, and just the short
// pause remains.
Routine OfflineLudoHelper::Think(int seat) {
  if (game_.table.phase == Phase::Roll) co_await PassDice(seat);
  co_await Seconds(0.1f);
}

// In a newcomer's first game, only their own die brings a six more often while all pieces are in the yard: somebody who
// moves any piece that can move would otherwise lose every second time.
void OfflineLudoHelper::Prepare(int seat, Move& move) {
  // Replaces the computer's roll in place. Moves of pieces pass unchanged, and seat 0 keeps the
  // number that Roll drew with RollDice.
  if (seat != 0 && Economy::Level() == 1 && std::holds_alternative<rules::ludo::Roll>(move)) {
    move = rules::ludo::Roll{GetRandomDice(0, Chance())};
  }
}

// Whether one of these pieces can enter the board, while another one could move there. Newcomers who then bring out the
// next piece win more often than those who run on with the first.
bool OfflineLudoHelper::CanBringOutAnother(const std::vector<int>& nuts) const {
  // A negative place means that the piece is still in the yard. Places -1 and 5 give true, but two
  // pieces in the yard or two on the board give false.
  const auto isInYard = [this](int nut) { return game_.table.places[0][nut] < 0; };
  return std::ranges::any_of(nuts, isInYard) && !std::ranges::all_of(nuts, isInYard);
}

Routine OfflineLudoHelper::LetPlayerChoose() {
  ClassicLudoUIHelper& board = Table().ActiveHelper();
  if (game_.table.phase == Phase::Move) {
    const std::vector<int> nuts = game_.GetAllPossibilities(game_.table.dice);
    Table().AskForMove(nuts, game_.table.dice);
    if (Economy::Level() == 1 && CanBringOutAnother(nuts)) {
      Table().TellToDo({.fa = "مهرهٔ بعدی را وارد کنید", .en = "Bring out your next piece"});
    }
  } else {
    // Has to be read before PassDice, which sets diceSeat_ to 0 and would make every roll look
    // like a repeated one.
    const bool isAgain = diceSeat_ == 0;
    co_await PassDice(0);
    AudioManager::instance->YourTurn();
    Table().AskForRoll(isAgain, AutoDice());
    // With the automatic die, touch stays off and the roll follows at once. UntilChosen below then
    // waits for whichever choice was made.
    board.dice->ToggleDiceTouch(!AutoDice());
    if (AutoDice()) Roll();
  }
  co_await UntilChosen();
  // Switches off both kinds of input whatever was chosen, so that no late tap reaches the board
  // during the animation.
  board.dice->ToggleDiceTouch(false);
  board.DisableLocalPlayerNutInteract();
}

void OfflineLudoHelper::Roll() {
  // Taps, the automatic die and its switch all end up here, so calls outside the player's own roll
  // phase must do nothing.
  if (IsMyTurn() && game_.table.phase == Phase::Roll) Choose(rules::ludo::Roll{RollDice(game_, Chance())});
}

bool OfflineLudoHelper::AutoDice() { return Preferences::GetInt("auto_dice") == 1; }

void OfflineLudoHelper::OnClickAutoDice(bool isOn) {
  // The online game is played at the same table and has its own handler and its own stored setting
  // for this switch.
  if (PresentGame::IsOnline()) return;
  AudioManager::instance->PlayLudoAudio("AutoDice");
  Preferences::SetInt("auto_dice", isOn ? 1 : 0);
  // Rolls at once when the player switches automatic rolling on, since the die may be waiting for them right now.
  if (isOn) Roll();
}

// --- What happened ---

void OfflineLudoHelper::Count(const Events& events) {
  for (const Event& event : events) {
    // Only the end of the game matters here; other events are skipped. A friendly game is settled
    // with the count of two sides, any other with the winning side and the counts of all.
    const auto* over = std::get_if<GameOver>(&event);
    if (!over) continue;
    if (!GameSettings::IsFirstOfflineClassicLudoEndGASend()) {
      EventUtil::SendEvent("First_Offline_Classic_Ludo_Game_Ended");
      GameSettings::SetFirstOfflineClassicLudoEndGASend();
    }
    const auto outcome = OfflineResult::OutcomeFor(over->side);
    if (game_.settings.isFriendly) {
      const std::array home{game_.WinNutCount(0, true), game_.WinNutCount(1, true)};
      OfflineStart::instance->SettleGame(outcome, home);
    } else {
      OfflineStart::instance->SettleGame(outcome, {}, over->side, game_.WinNutCounts());
    }
  }
}

models::OfflineRoomRoundData OfflineLudoHelper::Record() const { return ToRecord(game_, firstSeat_); }

Routine OfflineLudoHelper::Show(Events events) {
  // Takes the seat out before the events are moved away, because the pointer into them must not be
  // used afterwards. The list must not be empty, and NoMoves is noticed only as its last event.
  const auto* const stuck = std::get_if<NoMoves>(&events.back());
  const std::optional<int> seat = stuck ? std::optional(stuck->seat) : std::nullopt;
  co_await Table().ActiveHelper().Show(std::move(events));
  if (!seat) co_return;
  // The message is for the player alone, but the pause below follows a stuck roll of any seat.
  if (seat == 0) {
    Table().TellPlayer({.fa = "هیچ مهره‌ای با این عدد حرکت نمی‌کند",
                        .en = "No piece can move with this number"});
  }
  // Pauses when a roll allows no move: otherwise the die would go on to the next player before anybody has read the
  // number.
  constexpr float numberIsRead = 0.8f;
  co_await Seconds(numberIsRead);
}

}  // namespace veloria
