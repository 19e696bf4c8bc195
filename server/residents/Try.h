#pragma once

#include <functional>
#include <string>

#include "base/Log.h"
#include "server/core/Core.h"

namespace veloria::server::residents {

// Lets a resident do something that the operator's rules and catalogues may refuse. After a refusal only this one
// action is left out, and the others of the day go on.
inline void Try(Core& core, const std::string& what, const std::function<void()>& act) {
  log::Guard("The residents' " + what, [&] { core.database.NestedTransaction(act); });
}

}  // namespace veloria::server::residents
