#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/Component.h"
#include "engine/input/Pointer.h"
#include "social/push/Push.h"
#include "ui/lists/ListController.h"

namespace veloria {

class FriendsController;
class CooldownButton;
class Text;

// The notification with which the player invites a friend to their table.
struct TableInvitation {
  // Invites a friend to the current table or talk room, or to play in general. Returns nothing if the table's data
  // can't be read.
  static std::optional<push::Message> MakeMessage();
  // The lowest level that a friend must have to play at the player's table.
  static int LevelNeeded();
  // The name of the cheapest public map on which a friend of this level can play the same game; empty when there is
  // none.
  static Words MapFor(int level);
  // Whether this friend is already at the player's table or in their talk room.
  static bool IsHere(const std::string& friendId);
  static void NoteCalled(const std::string& friendId);
  // Notes that the player follows this friend's invitation.
  static void NoteFollowed(const std::string& friendId);
  // Whether the player has invited this friend since the game was opened, has followed an invitation of theirs, or sits
  // in a waiting room that waits for them. Such friends can call the player away from any waiting room.
  static bool HasExchangedInvitation(const std::string& friendId);
  // Whether the player has invited this friend to their present table a few seconds ago and has no answer yet. After
  // that time the invitation may be lost.
  static bool AwaitsAnswer(const std::string& friendId);
  static void NoteAnswer(const std::string& friendId);
  // Whether friends can be invited to the player's table. At a table for two this isn't possible, except for a friendly
  // duel within the player's clan.
  static bool IsPossible();
};

// A panel that lists the player's favourite friends, who can be invited to the table or talk room at which the player
// is waiting. A link brings friends who aren't in the list, or have never played before. The player who has made the
// table can also announce it in the public chat.
class FriendWaitingList : public Component, public ShiftingKeys {
 public:
  Ref<FriendsController> favourites;
  // The text that friends can't be invited to a table for two. It is shown instead of the list of friends.
  Ref<Object> forTwo;
  Ref<Object> sendButton;  // sends a link
  Ref<Object>
      startButton;  // the button that starts the game, at the same place as in the waiting room below this panel
  Ref<CooldownButton> announceButton;
  Ref<Object> price;
  Ref<Text> priceText;

  // Whether the player can do anything on this panel: invite friends or announce the table.
  static bool IsUseful();
  // Opens the panel over the waiting room, or over the talk room.
  static void Open();
  void SendLink();
  void Announce();
  void StartGame();

  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void ShowFriends(Reload how);
  // Shows the button that starts the game. If the game can't start yet, shows the button that announces the table in
  // the chat, with its price.
  void ShowKeys();
  // Asks for the link. That happens before the player needs it, because browsers share only what is there at the tap.
  void AskForLink(std::function<void()> onLink = {});

  std::string link_;
  double nextLook_ = 0;
};

}  // namespace veloria
