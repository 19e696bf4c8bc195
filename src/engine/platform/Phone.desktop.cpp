/*
 * Opens addresses through SDL; vibrating, sharing and copying do nothing here, and sharing reports
 * false.
 */
#include "engine/platform/Phone.h"

#include <SDL.h>

namespace veloria {

void Phone::Vibrate() {}
bool Phone::Share(const std::string&) { return false; }
void Phone::Copy(const std::string&) {}
bool Phone::Open(const std::string& address) { return SDL_OpenURL(address.c_str()) == 0; }

}  // namespace veloria
