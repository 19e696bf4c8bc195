#pragma once

#include <functional>
#include <optional>

#include "engine/Component.h"
#include "engine/input/Pointer.h"
#include "lists/ListController.h"
#include "social/push/Push.h"

namespace veloria {

class FriendsController;
class RestingKey;
class Text;

// The notification that invites a friend to come and play.
struct TableInvitation {
  // Invites a friend to the current table or talk room, or to play in general. Returns nothing if the table's data
  // can't be read.
  static std::optional<push::Message> Present();
  // The lowest level at which a friend can play at the current table.
  static int LevelNeeded();
  // Whether the player has invited this friend to the table at which they are waiting now.
  static bool HasCalled(const std::string& friendId);
  static void NoteCalled(const std::string& friendId);
  // Whether a friend whom the player has just invited has still to answer. An older invitation may never have arrived.
  static bool AwaitsAnswer(const std::string& friendId);
  static void NoteAnswer(const std::string& friendId);
  // Whether the player can invite friends to the current table. That is impossible at a table for two.
  static bool IsPossible();
};

// The panel with the favourite friends who can be invited to the table or talk room. The player who created the table
// can also announce it in the chat.
class FriendWaitingList : public Component, public ShiftingKeys {
 public:
  // Whether the player can start the game now, and the function that starts it. The waiting room sets both.
  static inline std::function<bool()> canStart;
  static inline std::function<void()> start;

  Ref<FriendsController> favourites;
  Ref<Object> forTwo;    // the text that is shown instead of the friends at a table for two
  Ref<Object> startBtn;  // the button that starts the game; it covers the same button of the waiting room
  Ref<RestingKey> announceBtn;
  Ref<Object> price;
  Ref<Text> priceText;

  // Whether anybody can be invited to the current table from this panel.
  static bool IsUseful();
  // Opens the panel over the waiting room, or over the talk room.
  static void Open();
  void Announce();
  void StartGame();

  void Awake() override;
  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void ShowFriends(Reload how);
  // Shows the button that starts the game or, if that is impossible, the one that announces the table in the chat, with
  // its price.
  void ShowKeys();

  double nextLook_ = 0;
};

}  // namespace veloria
