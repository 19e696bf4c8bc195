#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/sound/SoundClip.h"
#include "maps/MapInfo.h"
#include "models/room/Players.h"
#include "models/room/Spectators.h"
#include "ui/Panels.h"

namespace veloria {

class Animation;
class Animator;
class BasePlayer;
class Player;
class Text;
class Translation;

// What every table shows besides the game itself: who sits where, whose turn it is, the fee, the map and short
// messages. The view knows no rules, nor whether the game is offline or online; each game derives its own view, which
// is on the topmost element of its table.
//
// The rules number the seats 0, 1, 2 ...; on the screen each seat has a position. `SetSeats` says which seat is the
// player's own: that seat has position 0. All other functions here take the seats of the rules.
class TableView : public Component, public BackListener {
 public:
  // The players' positions on the screen, by their numbers.
  std::vector<Ref<Player>> players;

  Ref<Object> bank;  // the box with the entry fee
  Ref<Text> feeText;
  std::vector<Ref<Object>> currencyType;  // the symbol for coins, then the one for tickets
  Ref<Text> cityName;
  Ref<Object> conditionTextParent;
  Ref<Text> condition;
  Ref<Translation> winCondition;
  Ref<Animator> tableAnim;
  Ref<Object> player01Lucky;  // a symbol at the player's own seat that they have luck with the cards
  Ref<Object> menu;           // the button for leaving the game
  Ref<Object> paid;           // shows the entry fee at tables where nothing else is shown beside it
  Ref<Object> live;           // shown to spectators instead of the entry fee
  Ref<Animation> tableNews;
  Ref<Translation> tableNewsText;
  Ref<Object> roundResult;  // the result of a round, shown over the table before the next round begins

  // Whether the moves of a saved game are being repeated; meanwhile there are no pauses and no sounds.
  bool isSyncing = false;

  // Whether players can't chat at the moment, since partners could tell each other their cards.
  bool isSilent = false;

  // The spectators of an online game; the list is only known when the game ends.
  std::optional<models::Audience> audience;

  // --- Seats ---
  virtual void SetSeats(int count, int ownSeat = 0);
  int SeatCount() const { return static_cast<int>(placeOfSeat_.size()); }
  Player& Seat(int seat) const;
  // The seats that are taken, the player's own first.
  std::vector<int> Seats() const;
  // Seats the player and these computer players at the table.
  void OfflinePlayersSetup(const std::vector<int>& playerIndexes);
  // Seats these people at an online table, the player at this device first.
  void OnlinePlayersSetup(const std::vector<models::RoomOnlinePlayer>& people);
  // Shows the players one after the other as they sit down, in about half a second.
  Routine SitDown();
  // Shows whose turn it is; without a seat, it is nobody's.
  virtual void ShowTurn(std::optional<int> seat);

  // --- The table ---
  // Shows the table instead of the menus.
  void TableInit();
  // Shows the entry fee, such as "-250", or 0 when there is none. Spectators of an online game see none.
  void SetFeeUi(int feeAmount, bool isCoinFee);
  // Shows the map's name, and how many points, hands or pieces win the game there.
  void SetIngameNameCity(const std::string& name, int value, MapType game);
  // Shows the picture and the background of a map on which this game is played.
  void ShowMap(const MapInfo& map, MapType game, Color ground);
  void ShowLucky(bool isLucky);
  // Sets whether the player is a spectator. Spectators have paid nothing and decide nothing, so the fee and the menu
  // aren't shown to them.
  virtual void SetWatched(bool isWatched);
  // Shows the card designs of the player who created the table, by their ids; spectators see the game with these
  // designs, and so do players of three-seat Hokm.
  virtual void WearCards(int front, int back) {}
  void ShakeTable();
  // Shows a short message on the table, which disappears by itself.
  virtual void ShowTableNews(const Words& news);
  // Tells the player what to do. The message stays for as long as it is the player's turn, or until `EndTableNews`.
  void TellToDo(const Words& order);
  // Hides the message that the table shows, since it is no longer true.
  void EndTableNews();
  // Shows the final points of the two teams before the result, the player's own team first. Games without such a
  // display do nothing.
  virtual Routine ShowFinalScore(std::array<int, 2> points);
  // Disables the buttons for choosing the trump, if the game has them, until the player is asked again.
  virtual void DisableHokmUI() {}
  // Removes everything from the table that belongs to the last game.
  virtual void Clear();

  // Waits, and plays sounds; both do nothing while the moves of a saved game are being repeated.
  Routine Pause(float seconds);
  void Play(const Sound& sound) const;

  // Called by the back key: asks the player whether they want to leave the game; a spectator leaves without a question.
  void OnBack() override;
  static void Describe(Type& type);

 protected:
  bool IsWatched() const { return isWatched_; }
  // The positions at the table that are used for this number of players.
  virtual std::vector<int> PlacesFor(int count) const;

 private:
  std::vector<int> placeOfSeat_;
  bool isWatched_ = false;
};

}  // namespace veloria
