#include "services/backend/Post.h"

#include <charconv>

#include "base/AtStart.h"
#include "base/Error.h"
#include "base/Log.h"
#include "engine/SceneEnd.h"
#include "engine/World.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "net/http/Outages.h"
#include "services/backend/VelorServices.h"
#include "services/http/StatusName.h"

namespace veloria {

namespace {

using http::Method;
using RetryMode = VelorHttpClient::RetryMode;

constexpr const char* logPrefix = "VelorServices : Post = ";

// A request to the back end, with everything that is needed when its answer comes.
struct Errand {
  std::string requestType;
  std::string token;
  Post::Callback onComplete;
  Post::Callback onError;
  bool canLogError = false;
  bool canLogResult = false;

  void Fail(std::string data, std::string responseType) const {
    if (onError) onError({.data = std::move(data), .response_type = std::move(responseType)});
  }
};

// The requests that wait for their answers.
std::vector<std::weak_ptr<Errand>> awaited;

VELORIA_AT_START { sceneEnds = Post::EndAllRequests; }

std::string QueryText(const Post::Fields& fields) {
  std::string query;
  for (const auto& [name, value] : fields) {
    query += (query.empty() ? "?" : "&") + http::Escape(name) + "=" + http::Escape(value);
  }
  return query;
}

std::string BodyText(const Post::Fields& fields) {
  Json::Record body;
  for (const auto& [name, value] : fields) body.emplace_back(name, value);
  return Json(std::move(body)).Write();
}

// Reads the back end's answer from its JSON text. Throws Error if that isn't an object whose fields are texts.
// `hasData` tells whether the field `data` is present, even if it is empty.
Post::Respond ReadRespond(const std::string& body, bool& hasData) {
  Post::Respond respond;
  hasData = false;
  if (body.empty()) return respond;
  const Json json = Json::Parse(body);
  json.Members();
  const auto read = [&](const char* name, std::string& text) {
    const Json* member = json.Find(name);
    if (!member || member->IsNull()) return false;
    if (!member->IsText()) throw Error(std::string("\"") + name + "\" is no text");
    text = member->As<std::string>();
    return true;
  };
  hasData = read("data", respond.data);
  read("redirect_uri", respond.redirect_uri);
  read("response_type", respond.response_type);
  read("scope", respond.scope);
  read("token", respond.token);
  read("jwt", respond.jwt);
  return respond;
}

void HandleTextResponse(const Errand& errand, const VelorHttpClient::TextResponse& response) {
  if (errand.requestType.empty()) return;  // the request to the back end was cancelled, so its answer is ignored
  Post::Respond respond;
  bool hasData = false;
  try {
    respond = ReadRespond(response.bodyText, hasData);
  } catch (const Error& error) {
    log::Warning(std::string(logPrefix) + "Deserialize Error: " + error.what());
    errand.Fail("Deserialize Error", "500");
    return;
  }
  const int status = response.statusCode;
  const std::string line = logPrefix + errand.requestType + " => " + StatusName(status);
  if (VelorHttpClient::IsAlreadyProcessing(response)) {
    if (errand.canLogError) log::Warning(line);
    errand.Fail(hasData ? respond.data : "already_processing", std::to_string(status));
  } else if (status >= 200 && status <= 299) {
    if (errand.canLogResult) log::Info(line);
    if (errand.onComplete) errand.onComplete(respond);
  } else {
    const bool isExpired = respond.data == "token_expired";
    const bool isBanned = status == 403 && respond.data.starts_with('{');
    if ((isExpired || isBanned) && errand.token == Credentials::Get("jwt_token")) {
      if (isExpired) Credentials::Set("jwt_token", "");
      if (Post::signedOut) Post::signedOut();
    }
    // If the back end answers that something doesn't exist, that is no failure, for example when a player has no
    // booster or no friends yet. So it is logged as information.
    const bool isAnswer = status == 404;
    const bool isOrdinary = status == 400 || status == 409;
    const log::Level level = isAnswer ? log::Level::Info : isOrdinary ? log::Level::Warning : log::Level::Error;
    if (errand.canLogError) log::Write(level, line);
    errand.Fail(hasData ? respond.data : response.bodyText, std::to_string(status));
  }
}

void HandleTextError(const Errand& errand, const VelorHttpClient::Error& error) {
  const bool isTimeout = error.errorType == VelorHttpClient::ErrorType::Timeout;
  if (errand.canLogError) {
    log::Write(http::IsSilence(error.errorType) ? log::Level::Info : log::Level::Warning,
               "RequestAsync " + error.backend + " Error: " + NameOf(error.errorType) + " " + error.message);
  }
  const int status = error.statusCode > 0 ? error.statusCode : isTimeout ? 408 : 0;
  errand.Fail(isTimeout ? "Time out" : error.message, std::to_string(status));
}

}  // namespace

Post::Field::Field(const char* fieldName, float number) : name(fieldName) {
  char buffer[64];
  value.assign(buffer, std::to_chars(buffer, buffer + sizeof buffer, number, std::chars_format::fixed).ptr);
}

std::string Post::Respond::ToString() const {
  return data + "," + redirect_uri + "," + response_type + "," + scope + "," + token +
         ",JWT:" + (jwt.empty() ? "none" : "present");
}

void Post::Request(RequestType requestType, Method method, const Fields& fields, Callback onComplete, Callback onError,
                   std::optional<http::Duration> timeoutOverride, RetryMode retryMode,
                   const std::string& idempotencyKey) {
  auto errand = std::make_shared<Errand>(
      Errand{.requestType = NameOf(requestType), .onComplete = std::move(onComplete), .onError = std::move(onError)});
  std::erase_if(awaited, [](const auto& old) { return old.expired(); });
  awaited.push_back(errand);
  try {
    const VelorServicesSetting& setting = VelorServices::Setting();
    errand->canLogError = setting.IsLog(VelorServicesSetting::LogLevel::errors);
    errand->canLogResult = setting.IsLog(VelorServicesSetting::LogLevel::results);

    const bool hasBody = method == Method::Put || method == Method::Post;
    VelorHttpClient::TextRequest request;
    request.method = method;
    request.url = setting.GetApiLinkThreadSafe(requestType) + (method == Method::Get ? QueryText(fields) : "");
    errand->token = setting.NeedProductToken(requestType) ? setting.productToken : Credentials::Get("jwt_token");
    request.headers = {{"x-access-token", errand->token},
                       {"User-Agent", std::string("Version-") + Application::Version()}};
    if (hasBody) request.bodyJson = BodyText(fields);
    if (!idempotencyKey.empty()) http::SetHeader(request.headers, "Idempotency-Key", idempotencyKey);

    const http::Duration timeout =
        timeoutOverride.value_or(http::Duration(static_cast<std::int64_t>(setting.timeout * 1000)));
    // Forgets the request before its callback runs. Otherwise a callback that cancels all requests would be called a
    // second time.
    const auto onDone = [errand](const auto& response) { HandleTextResponse(std::exchange(*errand, {}), response); };
    const auto onFailure = [errand](const auto& error) { HandleTextError(std::exchange(*errand, {}), error); };
    if (!setting.useHttpRetry) {
      VelorHttpClient::RequestText(std::move(request), timeout, onDone, onFailure);
      return;
    }
    // A failed upload of the player's profile isn't repeated unless the caller wants it, because the game soon uploads
    // a newer one.
    const bool isUpload = retryMode == RetryMode::UseApiSetting && requestType == RequestType::setUserProfile;
    const bool isIdempotentWrite = hasBody && !fields.empty();
    VelorHttpClient::Retries retries;
    retries.mode = isUpload ? RetryMode::Disabled : retryMode;
    retries.shouldRetryByApiSetting = method == Method::Get || isIdempotentWrite;
    retries.enableIdempotency = isIdempotentWrite;
    retries.idempotencyKey = idempotencyKey;
    retries.maxAttempts = setting.httpRetryMaxAttempts;
    retries.firstJitterMinMs = setting.httpRetryFirstJitterMinMs;
    retries.firstJitterMaxMs = setting.httpRetryFirstJitterMaxMs;
    retries.nextJitterMinMs = setting.httpRetryNextJitterMinMs;
    retries.nextJitterMaxMs = setting.httpRetryNextJitterMaxMs;
    const auto onRetry = [errand](int nextAttempt, const std::string& reason) {
      if (!errand->canLogError) return;
      log::Info(logPrefix + errand->requestType + " retry attempt " + std::to_string(nextAttempt) + ": " + reason);
    };
    VelorHttpClient::RequestTextWithRetry(std::move(request), timeout, retries, onRetry, onDone, onFailure);
  } catch (const Error& error) {
    log::Error(logPrefix + errand->requestType + " can't be sent: " + error.what());
    World::Get().queue.Post(
        [errand, message = std::string(error.what())] { std::exchange(*errand, {}).Fail(message, "500"); });
  }
}

void Post::EndAllRequests() {
  for (const auto& each : std::exchange(awaited, {})) {
    const auto errand = each.lock();
    if (errand) log::Guard("A given up request", [&] { std::exchange(*errand, {}).Fail("given_up", "0"); });
  }
  // When requests are cancelled, their callbacks may send new ones. These are cancelled, too, but without calling
  // anything, because their callbacks could send requests again, without end.
  for (const auto& each : std::exchange(awaited, {})) {
    if (const auto errand = each.lock()) *errand = {};
  }
}

}  // namespace veloria
