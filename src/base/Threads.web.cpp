#include "base/Threads.h"

namespace veloria {

// Threads in a page need shared memory, which browsers allow only to hosts with a certificate that they trust.
std::size_t CountCores() { return 0; }

}  // namespace veloria
