#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/ui/Event.h"
#include "maps/CustomTable.h"
#include "models/backend/Replies.h"
#include "settings/Challenge.h"

namespace veloria {

// Whether clans meet now, and in which game.
struct ClanWarSeason {
  bool isActive = false;
  MapType game = MapType::None;
};

// A new room of the player's own. Without a password anybody may come.
struct OwnRoom {
  std::string name;
  std::string password;
  CustomTable table = {};  // where its owner settles how it is played
};

// What others ask of online play.
class OnlinePlay {
 public:
  // From the menu: OnlineDoor::opened follows when the player may come in, and then what he wants there.
  virtual void ConnectToLobby(std::function<void()> goOn) = 0;
  // To the server of the category that he opens; `onReady` follows when he is there.
  virtual void OpenCategory(const std::string& serverId, std::function<void()> onReady) = 0;
  // The tap on a map has passed all questions of the lobby: from here on it is paid, searched and played.
  virtual void OpenMap(const OnlineGameModeInfo& map) = 0;
  // Past the lobby to a table of a private map, which has no card there. A player who gives up waiting is in the main
  // menu again.
  virtual void OpenPrivateMap(const OnlineGameModeInfo& map, const std::string& serverId) = 0;
  virtual void MakeRoom(const OnlineGameModeInfo& map, const std::string& serverId, const OwnRoom& room) = 0;
  // To another game on the map of the last one. The one who made its table can make it anew.
  virtual void PlayAgain(const OnlineGameModeInfo& map, const std::string& serverId,
                         const std::optional<OwnRoom>& made) = 0;

 protected:
  ~OnlinePlay() = default;
};

// What others ask of the lobby.
class Lobby {
 public:
  // Goes on when the player has accepted the rules of the rooms to talk in.
  virtual void AcceptTalkRules(std::function<void()> onDone) = 0;
  // From the menu to a kind of game, as if the player had tapped its tile there.
  virtual void OpenGame(MapType game) = 0;
  // From the menu to a game on this map, if its card lets him in.
  virtual void StartMap(const OnlineGameModeInfo& map) = 0;

 protected:
  ~Lobby() = default;
};

// Between the online lobby, which shows the maps, and online play, which leads to their tables: neither knows the
// other.
struct OnlineDoor {
  static inline OnlinePlay* play = nullptr;
  static inline Lobby* lobby = nullptr;

  // --- Told by online play, shown by the lobby ---
  static inline Event<> opened;                    // the lobby is to be shown
  static inline models::CounterResponse counters;  // who plays where
  static inline Event<> counted;
  static inline Event<int> pinged;     // milliseconds, -1 without a connection
  static inline Challenge categories;  // those that the back end has opened or closed
  static inline Event<> categoriesTuned;
  static inline bool isTest = false;       // developers' connections go to the test server
  static inline bool needsUpdate = false;  // the servers speak a newer protocol
  static inline bool hasMatches = false;   // the match server lets the player in; its maps are covered else
  static inline Event<> matchesTold;
  static inline std::map<std::string, int> matchCounts;    // so many play on each of them
  static inline std::map<std::string, double> coolsUntil;  // maps that he has left; in Time::SinceStart
  static inline ClanWarSeason season;
  static inline Event<> seasonTold;
};

}  // namespace veloria
