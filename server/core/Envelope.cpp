/*
 * Turns the outcome of a service request into a JSON answer: `status` is true with the result and
 * the time, or false with a message. `read` runs before the transaction, so a request that it
 * rejects never starts one.
 */
#include "server/core/Envelope.h"

#include "base/Log.h"
#include "server/configuration/Limits.h"
#include "server/core/Refusal.h"

namespace veloria::server {

namespace {

HttpResponse Failure(int status, const std::string& message) {
  return {.status = status, .body = Json(Json::Record{{"status", false}, {"message", message}}).Write()};
}

}  // namespace

Json ReadShort(const std::string& text) {
  if (text.size() > limits::field) throw Refusal(413, "The request is too large");
  return Json::Parse(text);
}

HttpResponse AnswerEnveloped(Core& core, const std::function<StoreWork()>& read) {
  try {
    const StoreWork work = read();
    Json result;
    core.database.Transaction([&] { result = work(); });
    // The time is in whole seconds, written as milliseconds: 12700 becomes 12000.
    const Json data = Json::Record{{"result", std::move(result)}, {"server_time", core.Now() * 1000}};
    return {.body = Json(Json::Record{{"status", true}, {"data", data}}).Write()};
  } catch (const Refusal& refusal) {
    return Failure(refusal.status, refusal.what());
  } catch (const StoreError& error) {
    // The details go only to the log; the client gets a general message.
    log::Error(error.what());
    return Failure(500, "The service failed");
  } catch (const Error&) {
    return Failure(400, "The request cannot be read");
  }
}

}  // namespace veloria::server
