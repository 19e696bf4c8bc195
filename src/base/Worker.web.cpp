/*
 * Posts all work to the main thread's queue, so `thread_` stays null.
 */
#include "base/Worker.h"

namespace veloria {

// Defined, though empty, because destroying `thread_` needs a complete type.
class Worker::Thread {};

Worker::Worker(MainThreadQueue& queue) : link_(queue) {}

Worker::~Worker() { link_.Close(); }

void Worker::Do(std::function<void()> work) { link_.Post(std::move(work)); }

}  // namespace veloria
