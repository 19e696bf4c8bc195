#pragma once

#include <functional>
#include <string>

#include "base/DateTime.h"
#include "base/Error.h"
#include "base/Json.h"

namespace veloria {

struct RegisterResult {
  bool IsSuccess = false;
  std::string ClientToken;
  std::string Error;
};

// The visible part of a notification.
struct NotificationObject {
  std::string Title;
  std::string Body;
  std::string Icon;
  std::string Sound;
};

struct Notification {
  std::string NotificationId;
  std::string ClientId;
  std::string DeviceId;
  veloria::NotificationObject NotificationObject;
  std::string Priority;
  int TimeToLive = 0;
  Json Properties;  // what the game is to do with it
  std::string ExpiredAt;
  std::string CreatedAt;
  bool InGame = false;              // it came while the player was in the game, which then shows it itself
  bool NotificationOpened = false;  // the player opened it from the system's list
};

class RevavIzodaroNotificationException : public Error {
 public:
  using Error::Error;
};

struct RevavIzodaroNotificationConfiguration {
  std::string BaseAddress;
  std::string ProductClientToken;
  std::string ClientId;
  int CheckInterval = 0;  // seconds
  int ExpiredAt = 0;      // days that the registration holds
  std::function<void(const RegisterResult&)> OnRegisterResultReceived;
  std::function<void(const Notification&)> OnNotificationReceived;
};

// Registers this device with the push service, and then asks for new notifications again and again.
class RevavIzodaroNotification {
 public:
  // Throws RevavIzodaroNotificationException when something is missing. A second call starts anew.
  static void ConfigurationInstance(RevavIzodaroNotificationConfiguration configuration);
  // Ends the asking; nobody is called any more.
  static void Dispose();

  // True from the first successful registration on.
  static bool IsReady();
  // The service's clock at its last reply; throws before the first one.
  static DateTime GetLastServerTime();
};

}  // namespace veloria
