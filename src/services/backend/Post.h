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

// Sends one request to the back end and makes one `Respond` of whatever comes back.
class Post {
 public:
  struct Respond {
    std::string data;  // a word, or the JSON text of a record; the error's text after a failure
    std::string redirect_uri;
    std::string response_type;  // after a failure the HTTP status, or what stands for it
    std::string scope;
    std::string token;
    std::string jwt;

    // For logs: shows whether a jwt came, never the jwt.
    std::string ToString() const;
  };
  using Callback = std::function<void(const Respond&)>;

  // One form field or query argument. Everything travels as text: truths as "1" and "0", enumerations by number.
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

  // Exactly one of the callbacks is called, in a later frame. Get sends the fields as a query, Put and Post as JSON.
  // The back end acts once on all requests with the same `idempotencyKey`, also those of a later run of the game.
  static void Request(RequestType requestType, http::Method method, const Fields& fields, Callback onComplete,
                      Callback onError, std::optional<http::Duration> timeoutOverride = {},
                      VelorHttpClient::RetryMode retryMode = VelorHttpClient::RetryMode::UseApiSetting,
                      const std::string& idempotencyKey = {});
  // Hears when the player's token no longer holds or his account is closed: signing in again tells which.
  static inline std::function<void()> signedOut;
  // Ends all that are under way with an error, before those who wait for them go with their scene.
  static void GiveUp();
};

}  // namespace veloria
