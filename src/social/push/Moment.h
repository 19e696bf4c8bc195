#pragma once

#include <string>

namespace veloria::push {

// At what an invitation finds the player: free to come, playing or seated for it, or between the two. Then what he does
// next tells, and the invitation waits for that.
enum class Moment { Free, Between, Busy };
Moment PresentMoment();
// The same for a certain friend's call. Where two have called each other, each to a table of their own, one of them is
// free to go over.
Moment PresentMoment(const std::string& caller);
// Whether the friend is that one, so that their own answer tells.
bool LeavesAnswerTo(const std::string& caller);

// Whether he can hear what friends answer to his own invitation: he waits for them, or has called them to a talk.
bool HearsAnswers();

}  // namespace veloria::push
