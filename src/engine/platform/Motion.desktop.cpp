#include <thread>

#include "engine/platform/Motion.h"
#include "engine/platform/Programs.h"

namespace veloria {

// SDL doesn't know this wish. GNOME and the desktops that share its settings keep it where `gsettings` reads it.
void Motion::Ask() {
  static const std::jthread asking([] {
    isReduced = RunProgram(
        {"sh", "-c", "[ \"$(gsettings get org.gnome.desktop.interface enable-animations 2>/dev/null)\" = false ]"});
  });
}

}  // namespace veloria
