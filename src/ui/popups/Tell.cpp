/*
 * Turns common events into short bilingual messages for the player. Each helper ends in `Tell`,
 * which hands the words to the error panel of `UIManager`, so that instance must exist before the
 * first call.
 */
#include "ui/popups/Tell.h"

#include "player/economy/Economy.h"
#include "ui/UIManager.h"

namespace veloria {

void Tell(const Words& news) { UIManager::instance->OpenErrorPanel(news); }

// The word must match exactly. True means that the player has been told, so the caller needs no
// message of its own.
bool TellIfGone(std::string_view word) {
  if (word != "not_found") return false;
  Tell(playerIsGone);
  return true;
}

void TellOfFailure() { Tell({.fa = "خطایی رخ داد!", .en = "Something went wrong!"}); }
void TellOfBadLink() { Tell({.fa = "مشکلی در ارتباط پیش آمده :(", .en = "Something went wrong"}); }
void TellOfBrokenLink() { Tell({.fa = "مشکلی در ارتباط به وجود آمد", .en = "Something went wrong"}); }
// `Economy` gets the plain sentence and returns the words that are shown.
void TellOfFewTickets() {
  Tell(Economy::WhyFewTickets({.fa = "شما بلیت کافی ندارید", .en = "You don't have enough tickets"}));
}
void TellOfFewCoins() { Tell({.fa = "شما سکهٔ کافی ندارید", .en = "You don't have enough coins"}); }
void TellOfReturn() {
  Tell({.fa = "درخواست قبلی شما انجام نشد و هزینه‌اش برگشت",
        .en = "Your earlier request failed, and what it cost is back"});
}
void TellOfClosedSection() {
  Tell({.fa = "امکان باز کردن این بخش در حال حاضر وجود ندارد", .en = "Can't open this section now"});
}

}  // namespace veloria
