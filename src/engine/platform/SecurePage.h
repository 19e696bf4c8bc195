#pragma once

namespace veloria {

// Browsers let a page hear the player, and keep its data for long, only if they trust its host. In the host's own
// network the game opens without that trust, so that nothing stands between a newcomer and the table. This class leads
// to the secure page of the same host. The player's account and seat come along.
class SecurePage {
 public:
  // Whether the game runs in a page that isn't secure.
  static bool IsElsewhere();
  // Whether this browser forgets such a page within days, and doesn't find it again at another number of the host.
  static bool IsSoonForgotten();
  // Opens the secure page in place of this one, because the player wants to talk or to keep what they have.
  static void Open(bool toTalk);
  // Whether the player has come from the other page to talk. Tells so once.
  static bool HasComeToTalk();
};

}  // namespace veloria
