#pragma once

#include <string>

namespace veloria::push {

// What the player is doing when a friend calls: they are free to come, they play or are seated for a game, or they are
// between the two. In the last case the call waits for what they do next.
enum class Moment { Free, Between, Busy };
Moment PresentMoment();
// The same for a certain friend's call. Where two have called each other, each to a table of their own, one of them is
// free to go over: whose call was refused before, or else whoever has the smaller id.
Moment PresentMoment(const std::string& caller);
// Whether the friend is that one, so that their own answer tells.
bool LeavesAnswerTo(const std::string& caller);

// Whether the player can be told what friends answer to their own calls: while they wait for those friends, or have
// called them to a talk.
bool HearsAnswers();

}  // namespace veloria::push
