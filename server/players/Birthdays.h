#pragma once

#include <chrono>
#include <string>

#include "server/core/Core.h"

namespace veloria::server::players {

enum class BirthdayVisibility { Visible = 1, Invisible = 2 };

void PrepareBirthdays(Core& core);

// Sets the day and month of a player's birth, which can't be changed afterwards, and who may see them. If day and month
// are 0, only the visibility changes. Refuses a date that doesn't exist.
void SetBirthday(Core& core, const std::string& player, int day, int month, BirthdayVisibility visibility);

// Returns the player's birthday as `viewer` may see it; null when the player has set none. If it is hidden, others only
// learn that there is one.
Json Birthday(Core& core, const std::string& player, const std::string& viewer);

// The players who have their birthday today, except for the one who asks and those who hide it; at most a hundred.
Json BirthdaysOfToday(Core& core, const std::string& asker);

// Today's date in Iran, where the players live. It changes at midnight in Tehran.
std::chrono::sys_days TodaysDate(const Core& core);
// Gives a resident another birthday, so that some players have their birthday every day.
void MoveBirthday(Core& core, const std::string& resident, std::chrono::year_month_day date);

}  // namespace veloria::server::players
