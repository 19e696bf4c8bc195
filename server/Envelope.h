#pragma once

#include <functional>

#include "server/Core.h"
#include "server/http/Message.h"

namespace veloria::server {

// Runs a request of the file or push service as one transaction, and wraps its result or refusal in the form that
// these services share.
HttpResponse AnswerEnveloped(Core& core, const std::function<Json()>& handler);

}  // namespace veloria::server
