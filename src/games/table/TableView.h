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

// What every table shows beside its game: who sits where, whose turn it is, the fee, the map and short news. The view
// knows no rules, nor whether the game is offline or online; each game derives its own view, which lies on the topmost
// element of its table.
//
// Rules number the seats 0, 1, 2 ...; at the table each seat has a place. `SetSeats` says which seat is the player's
// own: that seat has place 0. All other functions here take seats.
class TableView : public Component, public BackListener {
 public:
  // The places at the table, by their numbers.
  std::vector<Ref<Player>> players;

  Ref<Object> bank;  // the box with the entry fee
  Ref<Text> feeText;
  std::vector<Ref<Object>> currencyType;  // the sign for coins, then the one for tickets
  Ref<Text> cityName;
  Ref<Object> conditionTextParent;
  Ref<Text> condition;
  Ref<Translation> winCondition;
  Ref<Animator> tableAnim;
  Ref<Object> player01Lucky;  // shows at the player's own seat that they have luck
  Ref<Object> menu;           // the button that asks whether to leave
  Ref<Object> paid;           // shows the fee where it stands alone
  Ref<Object> live;           // shown to spectators in the place of the fee
  Ref<Animation> tableNews;
  Ref<Translation> tableNewsText;
  Ref<Object> roundResult;  // the result that lies over the table between two rounds

  // Whether a saved game is being played up to where it stood; meanwhile nothing takes time or makes a sound.
  bool isSyncing = false;

  // Whether players can't talk at the moment, since partners could tell each other their cards.
  bool isSilent = false;

  // The spectators of an online game, known when it ends.
  std::optional<models::Audience> audience;

  // --- Seats ---
  virtual void SetSeats(int count, int ownSeat = 0);
  int SeatCount() const { return static_cast<int>(placeOfSeat_.size()); }
  Player& Seat(int seat) const;
  // The seats that are taken, the player's own first.
  std::vector<int> Seats() const;
  // Seats the player and these computer players.
  void OfflinePlayersSetup(const std::vector<int>& playerIndexes);
  // Seats these people at an online table, the player at this device first.
  void OnlinePlayersSetup(const std::vector<models::RoomOnlinePlayer>& people);
  // Lets the players sit down one after the other, in about half a second.
  Routine SitDown();
  // Gives the turn to a seat, or to nobody.
  virtual void ShowTurn(std::optional<int> seat);

  // --- The table ---
  // Shows the table in the place of the menus.
  void TableInit();
  // Shows the entry fee, such as "-250", or 0 when there is none. Spectators of an online game see none.
  void SetFeeUi(int feeAmount, bool isCoinFee);
  // Shows the map's name, and how many points, hands or pieces win the game there.
  void SetIngameNameCity(const std::string& name, int value, MapType game);
  // Shows the picture of a map on which this game is played, on the map's ground.
  void ShowMap(const MapInfo& map, MapType game, Color ground);
  void ShowLucky(bool isLucky);
  // Sets whether somebody only watches. Spectators have paid nothing and decide nothing, so the fee and the menu aren't
  // shown to them.
  virtual void SetWatched(bool isWatched);
  // Shows the cards of the player who made the table, by their ids; spectators see the game in these cards, and so do
  // players of three-seat Hokm.
  virtual void WearCards(int front, int back) {}
  void ShakeTable();
  // Shows short news on the table, which leaves by itself.
  virtual void ShowTableNews(const Words& news);
  // Tells the player what to do. The words stay for as long as it is the player's turn, or until `EndTableNews`.
  void TellToDo(const Words& order);
  // Takes away the news or order that the table shows, since it no longer holds.
  void EndTableNews();
  // Makes room for the result. Games that have such an end first show the points of the two teams, the player's own in
  // front.
  virtual Routine ShowFinalScore(std::array<int, 2> points);
  // Lets the picker of the trump, if the game has one, ignore taps until it is offered anew.
  virtual void DisableHokmUI() {}
  // Clears the table of everything that belongs to the last game.
  virtual void Clear();

  // Waits, and plays sounds; both do nothing while a saved game is being replayed.
  Routine Pause(float seconds);
  void Play(const Sound& sound) const;

  // Called by the back key: asks the player whether they want to leave the game; a spectator just leaves.
  void OnBack() override;
  static void Describe(Type& type);

 protected:
  bool IsWatched() const { return isWatched_; }
  // The numbers of the places at the table that are taken when so many people play.
  virtual std::vector<int> PlacesFor(int count) const;

 private:
  std::vector<int> placeOfSeat_;
  bool isWatched_ = false;
};

}  // namespace veloria
