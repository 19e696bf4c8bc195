#pragma once

#include <string>

namespace veloria::push {

// Whether the player can answer a friend's invitation now. `Free` means yes. `Between` means that the invitation must
// wait a moment, for example because the player is looking at the result of a game. `Busy` means that the player is
// playing or waiting for a game.
enum class Moment { Free, Between, Busy };
Moment PresentMoment();
// Whether the player has time for an invitation from this friend. In a waiting room they have time for friends with
// whom they have exchanged an invitation, since such a friend may have moved to another table. If both are inviting
// each other, one of them must leave their own table. That one counts as free: usually the player with the smaller id.
Moment PresentMoment(const std::string& caller);
// Whether the player should stay at their own table because they and this friend have invited each other, and the
// friend will come over.
bool LeavesAnswerTo(const std::string& caller);

// Whether the player is told now how friends have answered their invitations. They aren't told during a game.
bool HearsAnswers();

}  // namespace veloria::push
