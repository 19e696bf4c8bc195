#pragma once

#include <functional>

#include "models/room/FourStones.h"
#include "models/room/Notices.h"
#include "models/room/Players.h"
#include "models/room/Shelem.h"
#include "net/realtime/rooms/RevavIzodaroRealTime.h"

namespace veloria {

enum class ReactionType : std::uint8_t { None, Heart };

// What the player asks of their room: calls to the game's logic on the server, and messages to the other members. A
// call changes nothing on this device; its effect comes with the room's next records. Each function returns whether the
// call was sent; without a connection or a room nothing is sent.
class RoomCalls {
 public:
  explicit RoomCalls(RevavIzodaroRealTime& service) : service_(service) {}
  virtual ~RoomCalls() = default;

  // --- Coming and going ---
  bool SendData(const models::RoomOnlinePlayer& player) { return Call("OnPlayerJoinData", {ToString(player)}); }
  bool SendPlayerSynced() { return Call("OnPlayerSynced", {Me()}); }
  bool SendStartRoom() { return Call("OnPlayerStartRoom", {Me()}); }
  // Asks for a computer player's seat in a game that has begun.
  bool SendSitDown() { return Call("OnSitDown", {Me()}); }
  bool SendChooseFriends(bool isChoosing) { return Call("OnChooseFriends", {Me(), isChoosing}); }
  bool SendLinkSent(bool isAwaited) { return Call("OnLinkSent", {Me(), isAwaited}); }
  // Tells the waiting room that the player has a new name.
  bool SendNamed() { return Call("OnNamed", {Me()}); }
  bool SendRemovePlayerFromWaitPanel(const std::string& playerId) {
    return Call("OnPlayerRemoveFromWaitPanel", {Me(), playerId});
  }

  // --- Moves. The name of the player is filled in here. ---
  bool PlayCard(int cardIndex, int setIndex, int roundIndex) {
    return Call("OnPlayCard", {ToString(Card(cardIndex, setIndex, roundIndex))});
  }
  bool FourStonesPlayCard(int cardIndex, int setIndex);
  bool ShelemRemoveCard(int cardIndex, int setIndex, int roundIndex) {
    return Call("OnPlayerRemoveCard", {ToString(Card(cardIndex, setIndex, roundIndex))});
  }
  // Puts a card away. Both players of a Hokm duel must do that before the first trick.
  bool RemoveCard(int cardIndex, int roundIndex) {
    return Call("OnChooseRemoveCard", {ToString(Card(cardIndex, models::noIndex, roundIndex))});
  }
  bool ChooseCard(int cardIndex, int roundIndex) {
    return Call("OnChooseCard", {ToString(Card(cardIndex, models::noIndex, roundIndex))});
  }
  bool PlayBonusCard(int cardIndex) { return Call("OnBonusCard", {Me(), ToString(Card(cardIndex, 0, 0))}); }
  bool TakeCard() { return Call("OnTakeCard", {Me()}); }
  bool FourStoneCheckCard(const models::FourStoneCheckCardsData& cards) {
    return Call("OnCheckCards", {ToString(cards)});
  }
  bool SetOrUpdateKhalType(models::KhalType symbol) { return Call("OnChooseHokm", {Me(), Number(symbol)}); }
  bool SetOrUpdateUnoKhalType(models::UnoColorType color) { return Call("OnChooseColor", {Me(), Number(color)}); }
  bool SetOrUpdatePassCard(const std::string& targetPlayer);
  bool ShelemObligation(const models::ShelemObligation& bid) { return Call("OnPlayerObligate", {ToString(bid)}); }

  // --- Spectators ---
  bool PredictWinner(models::TeamType team) { return Call("OnPredict", {Me(), Number(team)}); }
  // Sends a spectator's guess about who wins a game of Ludo: a team, or a player.
  bool PredictWinnerTeam(models::TeamType team) { return Call("OnPredictByTeamType", {Me(), Number(team)}); }
  bool PredictWinnerPlayer(const std::string& playerId) { return Call("OnPredictByWinnerId", {Me(), playerId}); }
  bool DoDonation(int amount) { return Call("OnDonate", {Me(), amount}); }

  // --- To the other members, who see it at once ---
  virtual bool SendEmojiReaction(int emoji) { return Tell("OnEmojiReaction", emoji); }
  virtual bool SendTextReaction(int text) { return Tell("OnTextReaction", text); }
  bool SendVisitorReaction(ReactionType reaction) { return Tell("OnPlayerReactionReceived", Number(reaction)); }
  bool SendVisitorComment(int comment) { return Tell("OnPlayerCommentReceived", comment); }
  // Sends a heart or a smiley to everybody in a talk room, and shows it on this device in the same way.
  bool SendZoruZadaReaction(ReactionType reaction) {
    return Tell("OnZoruZadaPlayerReactionReceived", Number(reaction), net::RpcActions::All);
  }
  bool SendZoruZadaComment(int comment) {
    return Tell("OnZoruZadaPlayerCommentReceived", comment, net::RpcActions::All);
  }

  // Reminds a player that the others are waiting for them; nobody else sees the message.
  virtual bool NotifyLowConnectionReport(const std::string& playerId);

  // Calls a function of a game's logic on the server.
  virtual bool Call(const std::string& function, const net::Value::List& arguments);

 private:
  std::string Me() const;
  models::PlayCard Card(int cardIndex, int setIndex, int roundIndex) const;
  template <typename Enum>
  static int Number(Enum value) {
    return static_cast<int>(value);
  }
  bool Tell(const std::string& function, int what, net::RpcActions to = net::RpcActions::Other);
  bool Send(const std::string& what, const std::function<bool(RealTimeRoom& room)>& send);

  RevavIzodaroRealTime& service_;
};

// Reads a notice that the room has sent as raw data. If the data contain no notice, that is logged and nothing is
// returned.
std::optional<models::RoomNotifyData> ReadNotice(const net::Bytes& data);

}  // namespace veloria
