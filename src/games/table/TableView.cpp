/*
 * Runs the parts that game tables share: seats, turn marks, labels and short messages. SetSeats
 * records in placeOfSeat_ which place on the screen belongs to each seat number of the rules; Seat
 * and Seats read it, so it has to run before anybody is seated or marked. The online and offline
 * setup functions call it themselves, and finish by marking the player as taking part, not
 * watching. While isSyncing is set, messages, pauses and sounds are skipped.
 */
#include "games/table/TableView.h"

#include <limits>

#include "ads/AdsManager.h"
#include "base/Numbers.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"
#include "engine/draw/Box.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Language.h"
#include "engine/ui/Translation.h"
#include "games/maps/Goal.h"
#include "games/table/AiPlayers.h"
#include "games/table/InGameSetting.h"
#include "games/table/Player.h"
#include "player/OwnId.h"
#include "player/economy/VerificationManager.h"
#include "ui/UIManager.h"
#include "ui/doors/TableDoor.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

void TableView::Describe(Type& type) {
  VELORIA_FIELDS(TableView, players, bank, feeText, currencyType, cityName, tableNews, tableNewsText);
  // A table may lack these, so they are tested before use. For winCondition, the test of condition
  // has to suffice: a table with one needs both.
  VELORIA_OPTIONAL_FIELDS(TableView, conditionTextParent, condition, winCondition, tableAnimator, player01Lucky, menu,
                          paid, live, roundResult);
}

// --- Seats ---

std::vector<int> TableView::PlacesFor(int count) const {
  // Two players sit opposite each other, and three leave place 2 empty. Any other count gives all
  // four places.
  if (count == 2) return {0, 2};
  if (count == 3) return {0, 1, 3};
  return {0, 1, 2, 3};
}

void TableView::SetSeats(int count, int ownSeat) {
  const std::vector<int> places = PlacesFor(count);
  placeOfSeat_.assign(places.size(), 0);
  for (std::size_t i = 0; i < places.size(); ++i) {
    // Goes round the table from the player's own seat, which gets place 0. With three players and
    // own seat 2, the places 0, 1, 3 go to the seats 2, 0, 1, so placeOfSeat_ becomes {1, 3, 0}.
    placeOfSeat_[(i + static_cast<std::size_t>(ownSeat)) % places.size()] = places[i];
  }
  for (const Ref<Player>& player : players) {
    // Compares the index field, whereas Seat uses the position in the players list. Both must
    // agree for each player, or the wrong places are hidden.
    const bool isTaken = std::ranges::find(places, player->index) != places.end();
    player->GetObject().SetActive(isTaken);
  }
}

Player& TableView::Seat(int seat) const {
  // Throws for a seat number that the last SetSeats didn't assign.
  return *players.at(static_cast<std::size_t>(placeOfSeat_.at(static_cast<std::size_t>(seat))));
}

std::vector<int> TableView::Seats() const {
  std::vector<int> seats(placeOfSeat_.size());
  for (std::size_t i = 0; i < seats.size(); ++i) seats[i] = static_cast<int>(i);
  const auto own = std::ranges::find(placeOfSeat_, 0);
  // Rotates the list until the seat at place 0 comes first. With placeOfSeat_ {1, 3, 0}, the seats
  // 0, 1, 2 become 2, 0, 1.
  std::rotate(seats.begin(), seats.begin() + (own - placeOfSeat_.begin()), seats.end());
  return seats;
}

void TableView::OnlinePlayersSetup(const std::vector<models::RoomOnlinePlayer>& people) {
  // The own seat defaults to 0, so seat numbers equal positions in the list of people.
  SetSeats(static_cast<int>(people.size()));
  for (const int seat : Seats()) SeatPerson(seat, people.at(static_cast<std::size_t>(seat)));
  SetWatched(false);
}

void TableView::ShowNewcomers(const std::vector<models::RoomOnlinePlayer>& people) {
  for (const int seat : Seats()) {
    const models::RoomOnlinePlayer& person = people.at(static_cast<std::size_t>(seat));
    // Only seats whose id has changed are set up again. The list must keep the order of the seats.
    if (Seat(seat).id != person.playerId) SeatPerson(seat, person);
  }
}

void TableView::SeatPerson(int seat, const models::RoomOnlinePlayer& person) {
  Player& player = Seat(seat);
  player.id = person.playerId;
  player.name = person.name;
  player.basePlayer->PlayerSetup(person, {.particles = true, .tournamentBooster = person.tournamentBoosterMultiplier});
  // This is the seat in the rules, not the place on the screen: with two players, seat 1 is at
  // place 2.
  player.basePlayer->playerIndex = seat;
}

void TableView::OfflinePlayersSetup(const std::vector<int>& playerIndexes) {
  // The list holds only the computer players, so one seat is added for the player. Seat 1
  // therefore reads entry 0.
  SetSeats(static_cast<int>(playerIndexes.size()) + 1);
  for (const int seat : Seats()) {
    Player& player = Seat(seat);
    BasePlayer& widget = *player.basePlayer;
    widget.ResetPlayer();
    widget.DisableParticles(false);
    if (seat == 0) {
      player.id = OwnId();
      player.name = Preferences::GetString("name", Present({.fa = "مهمان", .en = "Guest"}));
      widget.ShowOwn();
      widget.SetVerifyImage(VerificationManager::GetVerificationType());
    } else {
      // A saved game may contain computer players that this version of the program doesn't have. They are replaced by
      // others.
      const std::size_t place = static_cast<std::size_t>(playerIndexes.at(static_cast<std::size_t>(seat) - 1));
      // The remainder keeps the number within the list: among 8 characters, 10 would become 2.
      const AiPlayer& person = AiPlayers()[place % AiPlayers().size()];
      // The seat number keeps ids distinct even if the same character sits at the table twice.
      player.id = "bot_" + person.name.en + "_" + std::to_string(seat);
      player.name = Present(person.name);
      widget.avatarImage->picture = person.avatar;
      widget.SetBorder(person.border);
    }
    widget.isBot = seat != 0;
    widget.playerIndex = seat;
    widget.playerId = player.id;
    widget.ShowName(player.name);
  }
  SetWatched(false);
}

Routine TableView::SitDown() {
  // The widget is a parameter and not a capture, because a coroutine keeps its parameters, while
  // captures would vanish with the lambda when SitDown ends.
  const auto grow = [](Ref<Object> widget) -> Routine {
    constexpr float seconds = 0.26f;
    // The widget is tested again after each frame, since it may be destroyed in the meantime.
    for (float past = 0; past < seconds && widget; past += Time::DeltaTime()) {
      const float part = past / seconds;
      // The player's picture grows to slightly more than its final size and then shrinks again.
      widget->SetLocalScale(part * (1 + 0.5f * (1 - part)));
      co_await NextFrame();
    }
    if (widget) widget->SetLocalScale(1);
  };
  // Everybody is shrunk first, so that nobody is visible before their turn to sit down.
  for (const int seat : Seats()) Seat(seat).basePlayer->GetObject().SetLocalScale(0);
  for (const int seat : Seats()) {
    // Not awaited, so the movements overlap. With four players the last one starts after 0.36
    // seconds and is done after about 0.62, while SitDown itself already ends after about 0.48.
    StartRoutine(grow(Seat(seat).basePlayer->GetObject()));
    Play(AudioManager::instance->bubble);
    co_await Seconds(0.12f);
  }
}

void TableView::ShowTurn(std::optional<int> seat) {
  // Hides the message that told a player what to do in the previous turn, because that turn is over.
  tableNews->Linger(0);
  for (const int other : Seats()) {
    Player& player = Seat(other);
    // An empty optional equals no seat number, so without a seat all highlights go out.
    player.turn->SetActive(other == seat);
    // Shows a full ring around the player whose turn it is. In online games the ring then empties as a countdown; in
    // offline games it stays full, since there is no time limit.
    BeadRing& beads = *player.basePlayer->myTurnImage;
    beads.fillAmount = 1;
    beads.GetObject().SetActive(true);
  }
}

// --- The table ---

void TableView::TableInit() {
  AdsManager::instance->HideNativeBanner(AdsManager::InGame);
  UIManager::instance->table = GetObject();
  UIManager::instance->Sit(GetObject());
}

void TableView::SetWatched(bool isWatched) {
  isWatched_ = isWatched;
  for (const Ref<Object>& own : {paid, menu}) {
    if (own) own->SetActive(!isWatched);
  }
  if (live) live->SetActive(isWatched);
}

void TableView::OnBack() {
  // An open round result is closed first, and the game goes on. Only the next press opens the menu
  // or lets a spectator leave.
  if (roundResult && roundResult->IsActive()) {
    AudioManager::instance->PlayBackAudioEffect(AudioManager::instance->back);
    return roundResult->SetActive(false);
  }
  if (!isWatched_) return UIManager::instance->OpenPopup(UIManager::instance->inGameSetting);
  TableDoor::instance->Leave();
}

bool TableView::StepBack() {
  const bool showsResult = roundResult && roundResult->IsActive();
  // ClosePanel is only called for a spectator with no round result open. Otherwise nothing changes
  // and the answer is false.
  return isWatched_ && !showsResult && TableDoor::instance->ClosePanel();
}

void TableView::SetFeeUi(int feeAmount, bool isCoinFee) {
  // Zero and negative amounts both appear as "0", without a minus sign.
  feeText->text = feeAmount < 1 ? "0" : "-" + FormatInteger(feeAmount);
  currencyType.at(0)->SetActive(isCoinFee);
  currencyType.at(1)->SetActive(!isCoinFee);
  bank->SetActive(true);
}

void TableView::SetIngameNameCity(const std::string& name, int value, MapType game) {
  cityName->text = name;
  // Tables without a label for the goal still show the name.
  if (!condition) return;
  condition->text = std::to_string(value);
  winCondition->Set(GoalOf(game));
}

void TableView::ShowMap(const MapInfo& map, MapType game, Color ground) {
  SetIngameNameCity(Present(map.name), map.winCondition, game);
  // Without a background of its own, a map leaves the present one unchanged.
  if (map.background) UIManager::instance->SetMapBackground(map.background, ground);
}

void TableView::ShowLucky(bool isLucky) {
  if (player01Lucky) player01Lucky->SetActive(isLucky);
}

void TableView::ShakeTable() {
  if (tableAnimator) tableAnimator->SetTrigger("shake");
}

void TableView::ShowTableNews(const Words& news) {
  if (isSyncing) return;
  tableNewsText->Set(news);
  tableNews->GetObject().SetActive(true);
  // Stopping first makes a new message start from the beginning, even if the previous one is still
  // playing.
  tableNews->Stop();
  tableNews->Play();
}

void TableView::TellToDo(const Words& order) {
  ShowTableNews(order);
  // ShowTurn ends this with Linger(0).
  tableNews->Linger(std::numeric_limits<float>::infinity());
}

void TableView::EndTableNews() {
  // The time in the animation of a short message on the table at which the message begins to disappear.
  constexpr float fade = 0.914f;
  // Without this test, a message that is already over would appear again just to fade.
  if (tableNews->IsPlaying()) tableNews->PlayFrom("", fade);
}

// Finishes at once, so callers can await it for any game.
Routine TableView::ShowFinalScore(std::array<int, 2>) { co_return; }

bool TableView::IsCovered() const { return roundResult && roundResult->IsShown(); }

void TableView::Clear() {
  isSyncing = isSilent = false;
  audience.reset();
  tableNews->GetObject().SetActive(false);
  // Clear keeps placeOfSeat_, so the turn marks of the last game can still be found here. Before
  // the first SetSeats there are none.
  if (SeatCount() > 0) ShowTurn({});
}

Routine TableView::Pause(float seconds) {
  // Tested only at the start: a pause that has already begun runs to its end.
  if (!isSyncing) co_await Seconds(seconds);
}

void TableView::Play(const Sound& sound) const {
  if (!isSyncing) PlaySound(sound);
}

}  // namespace veloria
