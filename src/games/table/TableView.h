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

// What every table shows beside its game: who sits where, whose turn it is, the fee, the map and short news. It knows
// no rules, nor whether the game is played at home or online; each game derives its own view, which lies on the topmost
// element of its table.
//
// Rules number the seats 0, 1, 2 ...; at the table each has a place. `SetSeats` says which seat is the player's own:
// that one sits at place 0. All else here takes seats.
class TableView : public Component, public BackListener {
 public:
  // The places, by number.
  std::vector<Ref<Player>> players;

  Ref<Object> bank;  // the box of the entry fee
  Ref<Text> feeText;
  std::vector<Ref<Object>> currencyType;  // the sign for coins, that for tickets
  Ref<Text> cityName;
  Ref<Object> conditionTextParent;
  Ref<Text> condition;
  Ref<Translation> winCondition;
  Ref<Animator> tableAnim;
  Ref<Object> player01Lucky;  // at the player's own seat
  Ref<Object> menu;           // the button that asks whether to leave
  Ref<Object> paid;           // where the fee stands alone
  Ref<Object> live;           // in its place for whoever watches
  Ref<Animation> tableNews;
  Ref<Translation> tableNewsText;
  Ref<Object> roundResult;  // lies over the table between two rounds

  // While a saved game is played up to where it stood, nothing takes time or makes a sound.
  bool isSyncing = false;

  // Partners could tell each other their cards now, so nobody talks.
  bool isSilent = false;

  // Who has watched, when a game of people ends.
  std::optional<models::Audience> audience;

  // --- Seats ---
  virtual void SetSeats(int count, int ownSeat = 0);
  int SeatCount() const { return static_cast<int>(placeOfSeat_.size()); }
  Player& Seat(int seat) const;
  // The seats that are taken, the player's own first.
  std::vector<int> Seats() const;
  // Seats the player and these of the computer players.
  void OfflinePlayersSetup(const std::vector<int>& playerIndexes);
  // Seats these people, the player first.
  void OnlinePlayersSetup(const std::vector<models::RoomOnlinePlayer>& people);
  // They sit down one after the other, in about half a second.
  Routine SitDown();
  // Gives the turn to a seat, or to nobody.
  virtual void ShowTurn(std::optional<int> seat);

  // --- The table ---
  // Shows it in the place of the menus.
  void TableInit();
  // The entry fee: "-250", or 0 when there is none. Spectators of an online game see none.
  void SetFeeUi(int feeAmount, bool isCoinFee);
  // The map's name and what wins there.
  void SetIngameNameCity(const std::string& name, int value, MapType game);
  // That of this map, where this game is played, on its ground.
  void ShowMap(const MapInfo& map, MapType game, Color ground);
  void ShowLucky(bool isLucky);
  // Somebody only watches. He has paid nothing and has no say, so the fee and the menu aren't for him.
  virtual void SetWatched(bool isWatched);
  // The cards of whoever made the table, by their ids; spectators see it in these, and players of Hokm for three.
  virtual void WearCards(int front, int back) {}
  void ShakeTable();
  // A few words at the table that leave by themselves.
  virtual void ShowTableNews(const Words& news);
  // The same for what he is to do: it stays for as long as it is his turn, or until `EndTableNews`.
  void TellToDo(const Words& order);
  // They no longer hold.
  void EndTableNews();
  // Makes room for the result. Where the game has such an end it shows the points of the two teams first, the player's
  // own in front.
  virtual Routine ShowFinalScore(std::array<int, 2> points);
  // The picker of the trump, where there is one, takes no tap until it is offered anew.
  virtual void DisableHokmUI() {}
  // Takes away what belongs to a game.
  virtual void Clear();

  // Waits, and sounds, but not while a saved game catches up.
  Routine Pause(float seconds);
  void Play(const Sound& sound) const;

  // Asks whether to leave; a spectator just goes.
  void OnBack() override;
  static void Describe(Type& type);

 protected:
  bool IsWatched() const { return isWatched_; }
  // On which places so many players sit.
  virtual std::vector<int> PlacesFor(int count) const;

 private:
  std::vector<int> placeOfSeat_;
  bool isWatched_ = false;
};

}  // namespace veloria
