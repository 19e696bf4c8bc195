/*
 * A page can't record films, so the constructor throws Error and no recorder ever comes to exist.
 */
#include "Recorder.h"

#include "base/Error.h"

namespace veloria {

Recorder::Recorder(Window& window, const std::string&, double, Strip) : window_(window), strip_(), framesLeft_(0) {
  throw Error("a page records no films");
}
Recorder::~Recorder() = default;
bool Recorder::Frame() { return false; }

}  // namespace veloria
