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

// The notice for a friend who is called to come and play.
struct TableInvitation {
  // Calls a friend to the present table or talk room, or to play at all. None when the table can't be read.
  static std::optional<push::Message> Present();
  // The lowest level at which a friend can play at the present table.
  static int LevelNeeded();
  // Whether the player has called this friend to the table where they wait now.
  static bool HasCalled(const std::string& friendId);
  static void NoteCalled(const std::string& friendId);
  // Whether a friend whom the player has called has yet to answer.
  static bool AwaitsAnswer(const std::string& friendId);
  static void NoteAnswer(const std::string& friendId);
  // Whether the player can call friends to the present table. That is impossible at a table for two.
  static bool IsPossible();
};

// The sheet with the favourite friends who can be called to the table or room. The player who opened the table can also
// tell the chat of it.
class FriendWaitingList : public Component, public ShiftingKeys {
 public:
  // Whether the player can begin the game now, and the function that begins it. The waiting room sets both.
  static inline std::function<bool()> canStart;
  static inline std::function<void()> start;

  Ref<FriendsController> favourites;
  Ref<Object> forTwo;    // shown instead of the friends at a table for two
  Ref<Object> startBtn;  // the button that begins the game; it covers the same button of the waiting room
  Ref<RestingKey> announceBtn;
  Ref<Object> price;
  Ref<Text> priceText;

  // Whether anybody can be called to the present table from this sheet.
  static bool IsUseful();
  // Opens the sheet over the waiting room, or over the talk room.
  static void Open();
  void Announce();
  void StartGame();

  void Awake() override;
  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void ShowFriends(Reload how);
  // Shows the button that begins the game or, if that is impossible, the one that announces the table in the chat, with
  // its price.
  void ShowKeys();

  double nextLook_ = 0;
};

}  // namespace veloria
