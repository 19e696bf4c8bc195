#pragma once

#include "server/api/Api.h"

namespace veloria::server {

// Gives another account to the device of the player who asks. The device can have its former one back for a week.
void MoveAccount(const Call& call, const std::string& account);

// Deletes the accounts that no device has any more, and that nobody has wanted back in that time.
void EndLeftAccounts(Core& core);

}  // namespace veloria::server
