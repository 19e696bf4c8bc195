#pragma once

#include <string_view>

#include "base/Words.h"

namespace veloria {

// Shows the player a short message at the top of the screen.
void Tell(const Words& news);

// --- What many have to say ---
inline const Words areYouSure{.fa = "آیا مطمئن هستید؟", .en = "Are you sure?"};
inline const Words congratulations{.fa = "مبارک باشد", .en = "Congratulations"};
inline const Words politeWordsOnly{.fa = "لطفاً از کلمات بهتری استفاده کنید", .en = "Please use polite words"};
inline const Words closedForViolation{.fa = "به علت تخلف در چت، چت شما بسته می‌شود",
                                      .en = "Due to a violation in the chat, your chat is disabled"};
inline const Words playerIsGone{.fa = "این بازیکن دیگر این‌جا نیست",
                                .en = "This player is no longer here"};
inline const Words noServer{.fa = "ارتباط با سرور ممکن نشد.\nلطفاً دوباره تلاش کنید.",
                            .en = "Cannot connect to server.\nPlease try later."};

// If the back end's answer means that the player's account was closed, tells the player so. Gives false for other
// answers.
bool TellIfGone(std::string_view word);

void TellOfFailure();
void TellOfBadLink();
void TellOfBrokenLink();
void TellOfFewTickets();
void TellOfFewCoins();
// Tells the player that the server has refused an earlier request, and that they got back what they had paid for it.
void TellOfReturn();
// Tells the player that this page can't be opened now, because they sit at a table.
void TellOfClosedSection();

}  // namespace veloria
