#pragma once

#include <string>

#include "base/Words.h"

namespace veloria {

// What tells an account from others that may have the same name.
struct AccountCard {
  std::string name;
  int level = 1;
  int coins = 0;

  // The account that this device has now.
  static AccountCard Own();
  // Reads what the services tell of another one. An older host only tells its name.
  static AccountCard Read(const std::string& reply);

  Words Text() const;
};

}  // namespace veloria
