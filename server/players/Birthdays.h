#pragma once

#include <chrono>
#include <string>

#include "server/Core.h"

namespace veloria::server::players {

enum class BirthdayVisibility { Visible = 1, Invisible = 2 };

void PrepareBirthdays(Core& core);

// Sets the day and month of birth, which stay as they are from then on. Without a day and a month only the visibility
// changes. Refuses a date that doesn't exist and a second one.
void SetBirthday(Core& core, const std::string& player, int day, int month, BirthdayVisibility visibility);

// The birthday as `viewer` may see it, null when none is set. Of a hidden one others only get to know that there is
// one.
Json Birthday(Core& core, const std::string& player, const std::string& viewer);

// Those whose day it is, for everybody to see but the one who asks; a hundred at most.
Json BirthdaysOfToday(Core& core, const std::string& asker);

// The date where the players live. It changes at midnight in Tehran.
std::chrono::sys_days TodaysDate(const Core& core);
// Residents of a place have theirs when the place needs it.
void MoveBirthday(Core& core, const std::string& resident, std::chrono::year_month_day date);

}  // namespace veloria::server::players
