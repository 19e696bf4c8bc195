#pragma once

#include <optional>

#include "base/Clock.h"
#include "engine/ui/Event.h"
#include "models/room/RoomCreation.h"
#include "online/core/LocalPlayer.h"
#include "online/core/OnlineScreens.h"
#include "online/core/OnlineSettings.h"
#include "realtime/rooms/RevavIzodaroRealTime.h"

namespace veloria {

// A reaction that somebody in the player's room shows to the others: an emoji, a ready phrase, a heart or a face.
struct Remark {
  // The kinds of reactions. Players send emojis and ready phrases. Spectators send hearts and faces, and so does
  // everybody in a talk room.
  enum class Kind { Emoji, Phrase, FromSpectator, InZoruZada };
  static constexpr int heart = -1;

  Kind kind;
  int what;  // the number of the emoji, the phrase or the face, or `heart`
  std::string playerId;
};

// The player's connection to the server of the present lobby category, and what all parts of online play have to know.
class OnlineCoreManager {
 public:
  OnlineCoreManager(RevavIzodaroRealTime& service, OnlineScreens& screens) : service(service), screens(screens) {}
  OnlineCoreManager(const OnlineCoreManager&) = delete;

  RevavIzodaroRealTime& service;
  OnlineScreens& screens;
  OnlineSettings settings;
  std::function<PlayerTraits()> describePlayer = PlayerTraits::Read;
  // Gives the number of seconds that the Ludo board needs before the first turn.
  std::function<float()> ludoStartDelay = [] { return 4.0f; };
  // The room that is being searched, made or joined, or in which the player is.
  std::optional<models::OnlineGameModeData> currentGameModeData;
  // Whether the player only watches: there is no seat for them in that room, or they want none.
  bool onlyWatches = false;

  // The version of the rooms protocol that this client speaks, to compare with the servers'.
  static constexpr int realTimeVersion = 1;

  // Connects to a server by its id: where its load balancer says, and when that fails at one of its fixed addresses,
  // again and again until the player has waited long enough. False when that server is connected already.
  bool ConnectToServer(const std::string& serverId);
  const std::string& CurrentServerId() const { return serverId_; }
  // Whether this client itself has ended the connection that has just been closed; asking forgets it.
  bool TakeOwnEnd() { return std::exchange(hasEndedLink_, false); }
  // Called when the server has let the player in, so that the attempt to connect can't time out any more.
  void OnLinkReady() { timeOut_.reset(); }
  void Disconnect();

  // Told as soon as somebody in the room shows a reaction, whatever the table still has to show.
  Event<const Remark&> said;

  // Whether cards may be played at the present ping.
  bool canPlayGame = true;

  // Called once a frame.
  void Step();

 private:
  void Connect();
  void EndLink();
  void OnConnectError(const std::string& text);

  std::string serverId_;
  bool hasEndedLink_ = false;
  std::optional<Clock::time_point> timeOut_;  // until then the server has to let the player in
  std::optional<Clock::time_point> nextTry_;
  // Exists as long as this object, so that late answers of the service can tell whether it is still there.
  std::shared_ptr<char> life_ = std::make_shared<char>();
};

}  // namespace veloria
