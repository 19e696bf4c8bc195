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
  Json Properties;  // further data of the notification, for example what the game does when the player taps it
  std::string ExpiredAt;
  std::string CreatedAt;
  bool InGame = false;              // whether the game was running when the notification came, and shows it itself
  bool NotificationOpened = false;  // whether the player has opened the notification from the system's list
};

class RevavIzodaroNotificationException : public Error {
 public:
  using Error::Error;
};

struct RevavIzodaroNotificationConfiguration {
  std::string BaseAddress;
  std::string ProductClientToken;
  std::string ClientId;
  int CheckInterval = 0;  // seconds between two requests for new notifications
  int ExpiredAt = 0;      // how many days the device's registration is valid
  std::function<void(const RegisterResult&)> OnRegisterResultReceived;
  std::function<void(const Notification&)> OnNotificationReceived;
};

// Registers this device with the push service, and then asks for new notifications at regular intervals.
class RevavIzodaroNotification {
 public:
  // Starts to ask for notifications, or starts again with a new configuration. Throws RevavIzodaroNotificationException
  // if a part of the configuration is missing.
  static void ConfigurationInstance(RevavIzodaroNotificationConfiguration configuration);
  // Stops asking for notifications. No callback is called any more.
  static void Dispose();

  // Whether this device was registered with the push service successfully.
  static bool IsReady();
  // The time that the push service has told last. Throws if the service hasn't answered yet.
  static DateTime GetLastServerTime();
};

}  // namespace veloria
