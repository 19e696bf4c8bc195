#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/sound/SoundClip.h"
#include "games/maps/MapInfo.h"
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

// The base class for the views of all game tables. It shows the players, whose turn it is, the entry fee, the map and
// short messages. It doesn't know the rules of any game, nor whether a game is offline or online.
//
// The rules number the seats 0, 1, 2 and so on. On the screen, the player's own seat always has position 0, whatever
// its number in the rules. `SetSeats` sets which seat this is. All other functions here expect the numbers that the
// rules use.
class TableView : public Component, public BackListener, public BackStep {
 public:
  // The places around the table, in the order of their positions on the screen.
  std::vector<Ref<Player>> players;

  Ref<Object> bank;  // the box on the table that shows the entry fee
  Ref<Text> feeText;
  // The symbols beside the entry fee: the one for coins, then the one for tickets.
  std::vector<Ref<Object>> currencyType;
  Ref<Text> cityName;
  Ref<Object> conditionTextParent;
  Ref<Text> condition;
  Ref<Translation> winCondition;
  Ref<Animator> tableAnimator;
  // The symbol at the player's own seat which shows that they get especially good cards in this game.
  Ref<Object> player01Lucky;
  Ref<Object> menu;  // the button that opens the menu for leaving the game
  Ref<Object> paid;  // the label with the entry fee, used by tables that show nothing else beside it
  Ref<Object> live;  // the label that spectators see instead of the entry fee
  Ref<Animation> tableNews;
  Ref<Translation> tableNewsText;
  Ref<Object> roundResult;  // the result of a round, shown over the table before the next round begins

  // Whether the table is repeating earlier moves to restore a game. This happens without pauses and sounds.
  bool isSyncing = false;

  // Whether the chat is closed at the moment, because partners could tell each other which cards they hold.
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
  // Shows people who have taken other players' seats since then.
  void ShowNewcomers(const std::vector<models::RoomOnlinePlayer>& people);
  // Shows the players one after the other as they sit down, in about half a second.
  Routine SitDown();
  // Marks the player in this seat as the one whose turn it is. If no seat is given, nobody is marked.
  virtual void ShowTurn(std::optional<int> seat);

  // --- The table ---
  // Shows the table instead of the menus.
  void TableInit();
  // Shows the entry fee, such as "-250", or 0 when there is none. Spectators of an online game see none.
  void SetFeeUi(int feeAmount, bool isCoinFee);
  // Shows the name of the place to which the table belongs, such as "Tehran", and how many points, hands or pieces win
  // the game.
  void SetIngameNameCity(const std::string& name, int value, MapType game);
  // Shows the name and the background of the place to which the table belongs, such as "Tehran". `ground` is the colour
  // of the background.
  void ShowMap(const MapInfo& map, MapType game, Color ground);
  void ShowLucky(bool isLucky);
  // Sets whether the player only watches the game. Spectators see neither the entry fee nor the menu of the table.
  virtual void SetWatched(bool isWatched);
  // Gives the cards the look that the creator of the table has chosen. `front` and `back` are the ids of the designs.
  // Used for spectators, and for Hokm with three players.
  virtual void WearCards(int front, int back) {}
  void ShakeTable();
  // Shows a short message on the table, which disappears by itself.
  virtual void ShowTableNews(const Words& news);
  // Tells the player what to do. The message stays for as long as it is the player's turn, or until `EndTableNews`.
  virtual void TellToDo(const Words& order);
  // Hides the short message on the table before its time is over, because it is no longer true.
  void EndTableNews();
  // Shows the final points of both teams before the result of the game. The player's own team comes first. Games that
  // don't show such points leave this function empty.
  virtual Routine ShowFinalScore(std::array<int, 2> points);
  // Tells in a word or two how far a player had come when the game ended, such as "2 home" or "3 cards". Only for games
  // without teams.
  virtual Words WordsFor(int count) const { return {}; }
  // Disables the buttons for choosing the trump, if the game has them, until the player is asked again.
  virtual void DisableHokmUI() {}
  // Whether the player has a panel in the middle of the table on which they choose something, such as the trump.
  virtual bool IsChoiceOpen() const { return false; }
  // Whether the result of a round or the final score covers the table.
  virtual bool IsCovered() const;
  // Removes everything from the table that belongs to the last game.
  virtual void Clear();

  // `Pause` waits for some seconds, and `Play` plays a sound. Both do nothing while the table repeats earlier moves to
  // restore a game.
  Routine Pause(float seconds);
  void Play(const Sound& sound) const;

  // Called by the back key: asks the player whether they want to leave the game; a spectator leaves without a question.
  void OnBack() override;
  // Closes the panel that a spectator has opened, such as the one for comments.
  bool StepBack() override;
  static void Describe(Type& type);

 protected:
  bool IsWatched() const { return isWatched_; }
  // Which of the positions around the table are used if there are this many players.
  virtual std::vector<int> PlacesFor(int count) const;

 private:
  void SeatPerson(int seat, const models::RoomOnlinePlayer& person);

  std::vector<int> placeOfSeat_;
  bool isWatched_ = false;
};

}  // namespace veloria
