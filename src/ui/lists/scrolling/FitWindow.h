#pragma once

namespace veloria {

class Object;
class ScrollRect;

// Adapts the height of a window to the length of the rules that it shows, and scrolls to their beginning. Very long
// rules can be scrolled.
void FitWindow(Object& window, ScrollRect& rules);

}  // namespace veloria
