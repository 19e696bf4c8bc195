#pragma once

#include <string>

namespace veloria {

struct AccountCard;

// A link that takes the player's account along to another browser or device, for ten minutes and once. In a browser an
// account belongs to the host's address, so players need this when the host gets a better one.
class AccountLink {
 public:
  // Whether others reach the services by an address of their own, to which such a link could lead.
  static bool IsPossible();
  static void Share();
  // Asks whether to take the account over, if this link brings one.
  static void Follow(const std::string& link);
  // Asks whether to take the account back that this device has left for another one.
  static void TakeBack(const AccountCard& former);
};

}  // namespace veloria
