#pragma once

namespace veloria {

// Lets the player's new table wait a moment before computer players fill it, as long as a friend is online whom the
// player could call. Whoever has called nobody to their last tables likes to play alone, and needn't wait any more.
struct TimeForFriends {
  // Called when the player has made a table.
  static void Begin();
  // Called when the player has invited a friend to a table, has sent a link to it, or plays with a friend.
  static void NoteCompany();
};

}  // namespace veloria
