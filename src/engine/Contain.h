#pragma once

#include "base/Log.h"
#include "engine/Component.h"

namespace veloria {

// Tells a component something; what it throws is logged with its name and place, and goes no further.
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
