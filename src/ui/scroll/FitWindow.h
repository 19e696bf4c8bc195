#pragma once

namespace veloria {

class Object;
class ScrollRect;

// Makes a window as high as the rules in it, and shows their beginning. Very long rules are scrolled.
void FitWindow(Object& window, ScrollRect& rules);

}  // namespace veloria
