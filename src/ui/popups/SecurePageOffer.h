#pragma once

#include "base/Words.h"

namespace veloria {

// Asks whether to go on at the host's secure page, where the browser keeps what the player has and may hear them.
void OfferSecurePage(const Words& question, bool toTalk);

// Tells the player why no microphone could be opened. If only this page can't, offers the secure one.
void TellOfMicrophone();

// Offers the secure page once, to whoever has something to lose by now.
void OfferToKeepSafe();

}  // namespace veloria
