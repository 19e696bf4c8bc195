#pragma once

#include "base/Log.h"
#include "engine/Component.h"

namespace veloria {

// Calls a function of a component. If the function throws, the error is logged with the names of the component and its
// object, and isn't passed on to the caller.
template <typename Function>
void Contain(const Component& component, const char* what, Function&& tell) {
  try {
    tell();
  } catch (const std::exception& error) {
    log::Error(component.GetObject().Path() + ": " + component.GetType().name + "." + what + ": " + error.what());
  } catch (...) {
    log::Error(component.GetObject().Path() + ": " + component.GetType().name + "." + what + ": unknown error");
  }
}

}  // namespace veloria
