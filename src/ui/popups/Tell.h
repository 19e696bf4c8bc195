#pragma once

#include "ui/UIManager.h"

namespace veloria {

// Short news for the player.
inline void Tell(const std::string& en, const std::string& fa) { UIManager::instance->OpenErrorPanel(en, fa); }

// --- What many have to say ---
inline void TellOfFailure() { Tell("Something Went Wrong!", "خطایی رخ داد!"); }
inline void TellOfBadLink() { Tell("Something went Wrong", "مشکلی در ارتباط پیش آمده :("); }
inline void TellOfFewTickets() { Tell("You Don't Have Enough Ticket", "شما بلیط کافی ندارید"); }
inline void TellOfFewCoins() { Tell("You Don't Have Enough Coin", "شما سکه کافی ندارید"); }
// Of what waits until the player has left his table.
inline void TellOfClosedSection() {
  Tell("Can't open this section Now", "امکان باز کردن این بخش در حال حاضر وجود ندارد");
}

}  // namespace veloria
