#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "services/backend/VelorServicesSetting.h"
#include "services/http/VelorHttpClient.h"

namespace veloria {

// Sends requests to the back end. Every answer, and every failure, is passed on as a `Respond`.
class Post {
 public:
  struct Respond {
    std::string data;  // the content of the answer: a word, or a JSON text; after a failure, the error message
    std::string redirect_uri;
    std::string response_type;  // after a failure, the HTTP status or a word that replaces it
    std::string scope;
    std::string token;
    std::string jwt;

    // Writes the back end's answer as text for the log. The text tells whether the answer contained an access token
    // (JWT), but never shows it.
    std::string ToString() const;
  };
  using Callback = std::function<void(const Respond&)>;

  // A form field or a query argument. All values are sent as texts: true and false as "1" and "0", and enumerations by
  // their numbers.
  struct Field {
    Field(const char* fieldName, std::string_view text) : name(fieldName), value(text) {}
    Field(const char* fieldName, float number);
    template <typename T>
      requires std::is_integral_v<T> || std::is_enum_v<T>
    Field(const char* fieldName, T number)
        : name(fieldName), value(std::to_string(static_cast<std::int64_t>(number))) {}

    const char* name;
    std::string value;
  };
  using Fields = std::vector<Field>;

  // Sends a request. Exactly one of the callbacks is called, in a later frame. Get sends the fields as a query, Put and
  // Post as JSON. If several requests have the same `idempotencyKey`, the back end carries out only one of them, even
  // if they come from different runs of the game.
  static void Request(RequestType requestType, http::Method method, const Fields& fields, Callback onComplete,
                      Callback onError, std::optional<http::Duration> timeoutOverride = {},
                      VelorHttpClient::RetryMode retryMode = VelorHttpClient::RetryMode::UseApiSetting,
                      const std::string& idempotencyKey = {});
  // Called when the back end refuses the player's access token, because it has expired or the player is banned.
  static inline std::function<void()> signedOut;
  // Ends all requests with an error. Called before the components that wait for them are destroyed with their scene.
  static void EndAllRequests();
};

}  // namespace veloria
