#pragma once

#include <string>

namespace veloria::push {

// What the player is doing when a friend invites them to a table: they are free, they are in a game or waiting for one,
// or they are between two games. In the last case the invitation waits for what they do next.
enum class Moment { Free, Between, Busy };
Moment PresentMoment();
// What the player is doing when a certain friend invites them. If the two have invited each other, each to their own
// table, one of them counts as free: the one whose invitation was declined before, or else the one with the smaller id.
Moment PresentMoment(const std::string& caller);
// Whether the player should stay at their own table, because this friend is the one who will join it.
bool LeavesAnswerTo(const std::string& caller);

// Whether the player should see how friends answer their invitations: only while they wait for these friends, or are in
// a talk room.
bool HearsAnswers();

}  // namespace veloria::push
