#pragma once

#include <string>

namespace veloria::push {

// Whether the player has time for a friend's invitation: they are free, they are playing or waiting for a game
// (`Busy`), or they are between two games (`Between`), and the invitation waits a moment.
enum class Moment { Free, Between, Busy };
Moment PresentMoment();
// Whether the player has time for an invitation from this friend. If both have invited each other, one of them must
// leave their own table. That one counts as free: usually the player with the smaller id.
Moment PresentMoment(const std::string& caller);
// Whether the player should stay at their own table because they and this friend have invited each other, and the
// friend will come over.
bool LeavesAnswerTo(const std::string& caller);

// Whether the player sees the friends' answers to their invitations. At a table during a game they don't.
bool HearsAnswers();

}  // namespace veloria::push
