#include "engine/platform/Phone.h"

namespace veloria {

void Phone::Vibrate() {}
bool Phone::Share(const std::string&) { return false; }
void Phone::Copy(const std::string&) {}

}  // namespace veloria
