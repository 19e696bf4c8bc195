#pragma once

#include <string>

namespace veloria::push {

// What the player is doing when a friend calls: they are free to come, they play or are seated for a game, or they are
// between the two. In the last case the call waits for what they do next.
enum class Moment { Free, Between, Busy };
Moment PresentMoment();
// What the player is doing when a certain friend calls. If the two have called each other, each to their own table, one
// of them counts as free: the one whose call was refused before, or else the one with the smaller id.
Moment PresentMoment(const std::string& caller);
// Whether the player should stay at their own table, because this friend is the one who will come over.
bool LeavesAnswerTo(const std::string& caller);

// Whether the player should see how friends answer their calls: only while they wait for these friends, or are in a
// talk room.
bool HearsAnswers();

}  // namespace veloria::push
