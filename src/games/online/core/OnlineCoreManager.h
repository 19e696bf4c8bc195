#pragma once

#include <functional>
#include <optional>

#include "base/Clock.h"
#include "engine/ui/Event.h"
#include "games/online/core/LocalPlayer.h"
#include "games/online/core/OnlineScreens.h"
#include "games/online/core/OnlineSettings.h"
#include "models/room/RoomCreation.h"
#include "net/realtime/rooms/RevavIzodaroRealTime.h"

namespace veloria {

// A reaction that somebody in the player's room shows to the others: an emoji, a ready phrase, a heart or a face.
struct Remark {
  // The kinds of reactions. Players send emojis and ready phrases. Spectators send hearts and faces, and so does
  // everybody in a talk room.
  enum class Kind { Emoji, Phrase, FromSpectator, InZoruZada };
  static constexpr int heart = -1;

  Kind kind;
  int what;  // which reaction somebody has sent: the number of the emoji, ready phrase or face, or `heart`
  std::string playerId;
};

// The player's connection to the game server, and the state that all parts of online play share.
class OnlineCoreManager {
 public:
  OnlineCoreManager(RevavIzodaroRealTime& service, OnlineScreens& screens) : service(service), screens(screens) {}
  OnlineCoreManager(const OnlineCoreManager&) = delete;

  RevavIzodaroRealTime& service;
  OnlineScreens& screens;
  OnlineSettings settings;
  std::function<PlayerTraits()> describePlayer = PlayerTraits::Read;
  // Returns how many seconds the animation at the start of a Ludo game takes. The first turn begins after it.
  std::function<float()> ludoStartDelay = [] { return 4.0f; };
  // The online room in which the player is, or which they want to find, create or join.
  std::optional<models::OnlineGameModeData> currentGameModeData;
  // Whether the player is only a spectator: the room has no seat for them, or they don't want one.
  bool onlyWatches = false;

  // The version of the room protocol that this client speaks; it must match the server's.
  static constexpr int realTimeVersion = 1;

  // Connects to a server by its id: first by its load balancer, then at its fixed addresses, again and again until the
  // player has waited long enough. False when the client is already connected to that server.
  bool ConnectToServer(const std::string& serverId);
  const std::string& CurrentServerId() const { return serverId_; }
  // Whether the player can look for a table now. That has to wait until the end of an earlier connection was handled,
  // since it ends whatever the player was looking for.
  bool IsReady() const { return service.IsConnected() && !hasEndedLink_; }
  // Whether the last connection to the server was ended by this game itself, and not by the server. Returns true only
  // once.
  bool TakeOwnEnd() { return std::exchange(hasEndedLink_, false); }
  // Called when the server has accepted the player; stops the timeout of the connection attempt.
  void OnLinkReady() { timeOut_.reset(); }
  void Disconnect();

  // Raised as soon as somebody in the room sends a reaction, such as an emoji. It doesn't wait until the table has
  // shown all earlier moves.
  Event<const Remark&> said;

  // Whether the ping is low enough for the player to play cards.
  bool canPlayGame = true;

  // Tries again to connect, or gives up, when the time for that has come. Must be called in every frame.
  void Step();

 private:
  void Connect();
  void EndLink();
  void OnConnectError(const std::string& text);

  std::string serverId_;
  bool hasEndedLink_ = false;
  // If the server hasn't accepted the player by this time, the attempt to connect has failed.
  std::optional<Clock::time_point> timeOut_;
  std::optional<Clock::time_point> nextTry_;
  // A token that lives as long as this object, so that late answers of the server can tell whether the object still
  // exists.
  std::shared_ptr<char> life_ = std::make_shared<char>();
};

}  // namespace veloria
