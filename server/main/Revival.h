#pragma once

#include <functional>
#include <string>

namespace veloria::server {

// Finds a port at this address that is free together with the four behind it, so that services that have died can come
// back on the same ones. Throws Error if there is none.
int FindFreePorts(const std::string& address);

// Runs the services in a process of their own, and starts them again whenever they have died: by a fault, an attack or
// a full memory. Returns in that process with what `serve` returns. In this one it returns when they have ended on
// purpose, or die again and again as soon as they have started.
int Revive(const std::function<int()>& serve);

}  // namespace veloria::server
