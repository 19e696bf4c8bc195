#pragma once

#include <optional>

#include "engine/Component.h"
#include "social/push/Push.h"

namespace veloria {

class FriendsController;

// What a friend is told who is asked to come and play.
struct TableInvitation {
  push::Message message;
  bool hasSeatForHim = true;  // a table for two is taken already

  // To the present table, or to play at all. None when the table can't be read.
  static std::optional<TableInvitation> Present();
};

// The sheet with the favourite friends who can be asked to the table.
class FriendWatingList : public Component {
 public:
  Ref<FriendsController> favourites;

  // Lays it over the waiting room.
  static void Open();

  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
