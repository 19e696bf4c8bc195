#include "services/plugins/Notification.h"

#include "base/Log.h"
#include "services/backend/Social.h"
#include "services/http/VelorHttpClientBehaviour.h"
#include "services/plugins/Envelope.h"

namespace veloria {

namespace {

constexpr http::Duration longestAnswer{10'000};
constexpr http::Duration registrationPause{30'000};

void Check(bool isGood, const char* message) {
  if (isGood) return;
  log::Error(std::string("RevavIzodaroNotification: ") + message);
  throw RevavIzodaroNotificationException(message);
}

Notification Read(const Json& json) {
  Notification notification{.NotificationId = json.GetChecked("_id", ""),
                            .ClientId = json.GetChecked("client_id", ""),
                            .DeviceId = json.GetChecked("device_id", ""),
                            .Priority = json.GetChecked("priority", ""),
                            .TimeToLive = json.GetChecked("ttl", 0),
                            .Properties = Json::Record(),
                            .ExpiredAt = json.GetChecked("expired_at", ""),
                            .CreatedAt = json.GetChecked("created_at", ""),
                            // The game asks the push service for notifications only while it runs. So the game always
                            // shows them itself, even if the service has marked them differently.
                            .InGame = true,
                            .NotificationOpened = json.GetChecked("opened", false)};
  if (const Json* properties = json.Find("properties"); properties && properties->IsRecord()) {
    notification.Properties = *properties;
  }
  if (const Json* shown = json.Find("notification_obj"); shown && shown->IsRecord()) {
    notification.NotificationObject = {shown->GetChecked("title", ""), shown->GetChecked("body", ""),
                                       shown->GetChecked("icon", ""), shown->GetChecked("sound", "")};
  }
  return notification;
}

// Asks the push service for notifications again and again. If the game gets a new configuration for this service, a new
// session replaces this one, and late answers to the old one are ignored.
class Session : public std::enable_shared_from_this<Session> {
 public:
  explicit Session(RevavIzodaroNotificationConfiguration configuration) : configuration_(std::move(configuration)) {}

  void Register() {
    const Json body = Json::Record{{"client_id", configuration_.ClientId},
                                   {"device_id", Social::UniqueIdentifier()},
                                   {"expired_at", configuration_.ExpiredAt}};
    Send(
        {.method = http::Method::Post, .url = configuration_.BaseAddress + "/v1/client/register", .body = body.Write()},
        configuration_.ProductClientToken, &Session::OnRegistered, &Session::OnRegisterError);
  }

  bool isAvailable = false;
  std::int64_t lastServerTime = -1;

 private:
  void Send(http::Request request, const std::string& token, void (Session::*onResult)(const Json&),
            void (Session::*onError)(const EnvelopeError&)) {
    request.headers = {{"x-access-token", token}};
    request.timeout = longestAnswer;
    SendEnveloped(
        "RevavIzodaroNotification", std::move(request), 0,
        [weak = weak_from_this(), onResult](const EnvelopeResult& reply) {
          const auto self = weak.lock();
          if (!self) return;
          self->lastServerTime = reply.serverTime;
          (self.get()->*onResult)(reply.result);
        },
        [weak = weak_from_this(), onError](const EnvelopeError& error) {
          if (const auto self = weak.lock()) (self.get()->*onError)(error);
        });
  }

  // Calls the session's function `next` after a pause. The pause is measured in game time, which test scripts can speed
  // up.
  void After(http::Duration pause, void (Session::*next)()) {
    VelorHttpClientBehaviour* behaviour = VelorHttpClientBehaviour::Ensure();
    if (!behaviour) return;
    behaviour->StartRoutine(
        [weak = weak_from_this(), next, seconds = static_cast<float>(pause.count()) / 1000]() -> Routine {
          co_await Seconds(seconds);
          if (const auto self = weak.lock()) (self.get()->*next)();
        });
  }

  void OnRegistered(const Json& token) {
    clientToken_ = token.As<std::string>();
    isAvailable = true;
    Ask();
    Tell({.IsSuccess = true, .ClientToken = clientToken_});
  }

  void OnRegisterError(const EnvelopeError& error) {
    After(registrationPause, &Session::Register);
    Tell({.Error = error.Message});
  }

  void Tell(const RegisterResult& result) {
    log::Guard("Push registration", [&] { configuration_.OnRegisterResultReceived(result); });
  }

  // Asks for new notifications. By naming the last one, the request also confirms that it has arrived.
  void Ask() {
    Send({.url = configuration_.BaseAddress + "/v1/client/notifications?after=" + http::Escape(lastReceived_)},
         clientToken_, &Session::OnNotifications, &Session::OnAskError);
  }

  void OnNotifications(const Json& list) {
    for (const Json& entry : list.Entries()) {
      if (!IsCurrent()) return;
      log::Guard("Notification", [&] {
        const Notification notification = Read(entry);
        lastReceived_ = notification.NotificationId;
        configuration_.OnNotificationReceived(notification);
      });
    }
    // Confirms new notifications soon. Otherwise a game that ends before the next request would show them again when it
    // starts.
    After(std::chrono::seconds(list.Size() > 0 ? 1 : configuration_.CheckInterval), &Session::Ask);
  }

  void OnAskError(const EnvelopeError& error) {
    if (error.statusCode == 401) {
      Register();
    } else {
      After(std::chrono::seconds(configuration_.CheckInterval), &Session::Ask);
    }
  }

  // Whether this session still runs. A callback may have stopped it or started a new one.
  bool IsCurrent() const;

  const RevavIzodaroNotificationConfiguration configuration_;
  std::string clientToken_;
  std::string lastReceived_;
};

std::shared_ptr<Session> session;

bool Session::IsCurrent() const { return session.get() == this; }

}  // namespace

void RevavIzodaroNotification::ConfigurationInstance(RevavIzodaroNotificationConfiguration configuration) {
  Check(!configuration.BaseAddress.empty(), "baseAddress Cant Be NullOrEmpty");
  Check(!configuration.ProductClientToken.empty(), "productClientToken Cant Be NullOrEmpty");
  Check(!configuration.ClientId.empty(), "clientId Cant Be NullOrEmpty");
  Check(configuration.CheckInterval >= 1, "interval Must GreaterEqual 1 Second");
  Check(configuration.ExpiredAt >= 1 && configuration.ExpiredAt <= 365, "days Must Between 1-365 days");
  Check(configuration.OnRegisterResultReceived != nullptr, "registerResultCallback Cant Be Null");
  Check(configuration.OnNotificationReceived != nullptr, "notificationCallback Cant Be Null");
  session = std::make_shared<Session>(std::move(configuration));
  session->Register();
}

void RevavIzodaroNotification::Dispose() { session.reset(); }

bool RevavIzodaroNotification::IsReady() { return session && session->isAvailable; }

DateTime RevavIzodaroNotification::GetLastServerTime() {
  Check(session != nullptr, "You Must Configure First");
  Check(session->lastServerTime >= 0, "You Must Register First And Received First Update");
  return DateTime(session->lastServerTime);
}

}  // namespace veloria
