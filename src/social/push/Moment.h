#pragma once

namespace veloria::push {

// At what an invitation finds the player: free to come, playing or seated for it, or between the two. Then what he does
// next tells, and the invitation waits for that.
enum class Moment { Free, Between, Busy };
Moment PresentMoment();

// Whether he can hear what friends answer to his own invitation: he waits for them, or has called them to a talk.
bool HearsAnswers();

}  // namespace veloria::push
