#pragma once

#include <functional>
#include <optional>

#include "engine/Component.h"
#include "engine/input/Pointer.h"
#include "social/push/Push.h"

namespace veloria {

class FriendsController;
class RestingKey;
class Text;

// What a friend who is asked to come and play is told.
struct TableInvitation {
  // To the present table or room to talk in, or to play at all. None when the table can't be read.
  static std::optional<push::Message> Present();
  // The level that the present table asks for.
  static int LevelNeeded();
  // Whether the player has called this friend to the table where they wait now.
  static bool HasCalled(const std::string& friendId);
  static void NoteCalled(const std::string& friendId);
  // Friends aren't asked to a table for two.
  static bool IsPossible();
};

// The sheet with the favourite friends who can be asked to the table or room. The one who opened the table can also
// tell the chat of it.
class FriendWaitingList : public Component, public ShiftingKeys {
 public:
  // Whether the game waits for nobody but the player, who may begin it, and how; set by the waiting room below.
  static inline std::function<bool()> canStart;
  static inline std::function<void()> start;

  Ref<FriendsController> favourites;
  Ref<Object> forTwo;    // in their place at a table for two
  Ref<Object> startBtn;  // covers the waiting room's own
  Ref<RestingKey> announceBtn;
  Ref<Object> price;
  Ref<Text> priceText;

  // Whether anybody can be called to the present table by it.
  static bool IsUseful();
  // Lays it over the waiting room, or the room to talk in.
  static void Open();
  void Announce();
  void StartGame();

  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  // Whether the game can begin, or else the chat be told of this table, and what that costs.
  void ShowKeys();

  double nextLook_ = 0;
};

}  // namespace veloria
