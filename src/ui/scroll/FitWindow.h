#pragma once

namespace veloria {

class Object;
class ScrollRect;

// Makes a window as high as the rules in it, which are scrolled once they are very long, and shows their beginning.
void FitWindow(Object& window, ScrollRect& rules);

}  // namespace veloria
