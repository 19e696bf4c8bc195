#pragma once

#include <string_view>

#include "base/Words.h"

namespace veloria {

// Shows short news to the player.
void Tell(const Words& news);

// --- What many have to say ---
inline const Words areYouSure{.fa = "آیا مطمئن هستید؟", .en = "Are you sure?"};
inline const Words congratulations{.fa = "مبارک باشد", .en = "Congratulations"};
inline const Words politeWordsOnly{.fa = "لطفاً از کلمات بهتری استفاده کنید", .en = "Please use polite words"};
inline const Words closedForViolation{.fa = "به علت تخلف در چت، چت شما بسته می‌شود",
                                      .en = "Due to a violation in the chat, your chat is disabled"};
inline const Words playerIsGone{.fa = "این بازیکن دیگر اینجا نیست", .en = "This player is no longer here"};
inline const Words noServer{.fa = "ارتباط با سرور ممکن نشد.\nلطفاً دوباره تلاش کنید.",
                            .en = "Cannot connect to server.\nPlease try later."};

// Tells the player that somebody has ended their account, if that is what this answer of the back end means. False for
// other answers.
bool TellIfGone(std::string_view word);

void TellOfFailure();
void TellOfMishap();
void TellOfBadLink();
void TellOfBrokenLink();
void TellOfFewTickets();
void TellOfFewCoins();
// Tells the player that something which was to come soon is refused, and that its price comes back. When the refusal
// comes at once, other words are shown over these.
void TellOfReturn();
// Tells the player that a page can't be opened until they have left their table.
void TellOfClosedSection();

}  // namespace veloria
