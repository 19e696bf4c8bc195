#pragma once

#include <functional>
#include <string>

#include "base/Log.h"
#include "server/Core.h"

namespace veloria::server::residents {

// Lets residents do something that the operator's rules and catalogues may refuse. A refusal only leaves out this one
// thing: whatever else they do that day goes on.
inline void Try(Core& core, const std::string& what, const std::function<void()>& act) {
  log::Guard("The residents' " + what, [&] { core.database.Part(act); });
}

}  // namespace veloria::server::residents
