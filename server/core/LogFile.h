#pragma once

namespace veloria::server {

// Keeps the file small into which this program writes its log, if it is a file. Once that has become too large, a copy
// with ".old" behind its name takes the place of the last one, and the log begins anew.
void KeepLogSmall();

}  // namespace veloria::server
