#include "engine/platform/SecurePage.h"

namespace veloria {

bool SecurePage::IsElsewhere() { return false; }
bool SecurePage::IsSoonForgotten() { return false; }
void SecurePage::Open(bool) {}
bool SecurePage::HasComeToTalk() { return false; }

}  // namespace veloria
