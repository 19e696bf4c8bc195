#pragma once

#include <string_view>

#include "base/Words.h"

namespace veloria {

// Short news for the player.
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

// What concerns one player fails with this word of the back end's when he has ended his account: tells that. False for
// other words.
bool TellIfGone(std::string_view word);

void TellOfFailure();
void TellOfMishap();
void TellOfBadLink();
void TellOfBrokenLink();
void TellOfFewTickets();
void TellOfFewCoins();
// Of something that was to come soon and is refused, with what was paid for it. Whoever gets the refusal at once says
// more over it.
void TellOfReturn();
// Of what waits until the player has left his table.
void TellOfClosedSection();

}  // namespace veloria
