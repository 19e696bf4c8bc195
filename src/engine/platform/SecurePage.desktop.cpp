#include "engine/platform/SecurePage.h"

namespace veloria {

bool SecurePage::IsElsewhere() { return false; }
void SecurePage::Open(bool) {}
bool SecurePage::HasComeToTalk() { return false; }

}  // namespace veloria
