#pragma once

#include <string>

#include "server/http/Message.h"

namespace veloria::server {

// A page for the browser, in the colours of the game. `text` is HTML.
HttpResponse WebPage(bool isPersian, const std::string& text, int status = 200);

}  // namespace veloria::server
