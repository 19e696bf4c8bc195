#pragma once

#include "services/backend/Requests.h"

namespace veloria::requests {

// Requests about accounts, phone numbers and uploads, and for information that is the same for everybody.
struct AccountRequests {
  // --- Account. The start calls Social::RegisterAndLogin. ---
  static void Register(Text customDeviceId = {}, On onComplete = {}, On onError = {});
  // Signs in a device that is already registered. For other devices `onError` is called at once.
  static void Login(On onComplete = {}, On onError = {});
  static void DeleteAccount(On onComplete = {}, On onError = {}) {
    Post::Request(RequestType::delete_account, http::Method::Delete, {}, onComplete, onError);
  }
  static void UpdateProfile(On onComplete, On onError, const Post::Fields& data,
                            VelorHttpClient::RetryMode retryMode = VelorHttpClient::RetryMode::UseApiSetting) {
    Post::Request(RequestType::setUserProfile, http::Method::Put, data, onComplete, onError, {}, retryMode);
  }
  static void ActionUserStatistics(Text action, Text deviceModel, Text deviceName, Text deviceType,
                                   Text graphicDeviceName, Text graphicDeviceVendor, Text operatingSystem,
                                   Text processorCount, Text processorFrequency, On onComplete = {}, On onError = {}) {
    Put(RequestType::userStatistics,
        {{"action", action},
         {"device_model", deviceModel},
         {"device_name", deviceName},
         {"device_type", deviceType},
         {"graphic_device_name", graphicDeviceName},
         {"graphic_device_vendor", graphicDeviceVendor},
         {"operating_system", operatingSystem},
         {"processor_count", processorCount},
         {"processor_frequency", processorFrequency}},
        onComplete, onError);
  }

  // --- Phone number and recovery ---
  static void SendSms(Text phoneNumber, On onComplete, On onError = {}) {
    SendPost(RequestType::sendSms, {{"phone_number", phoneNumber}}, onComplete, onError);
  }
  static void CheckVerifySmsCode(Text code, On onComplete, On onError = {}) {
    Put(RequestType::verifySmsCode, {{"code", code}}, onComplete, onError);
  }
  static void SendRecoveryRequest(Text phoneNumber, On onComplete, On onError = {}) {
    SendPost(RequestType::create_recovery_code, {{"client_num", phoneNumber}}, onComplete, onError);
  }
  static void CheckRecoverySmsCode(Text code, Text phoneNumber, On onComplete, On onError = {}) {
    Put(RequestType::check_recovery_code, {{"code", code}, {"client_num", phoneNumber}}, onComplete, onError);
  }
  static void MakeAccountLink(On onComplete, On onError) {
    SendPost(RequestType::account_link, {}, onComplete, onError);
  }
  // The code opens the account, so it isn't sent in the address, which the log names.
  static void DescribeAccountLink(Text code, On onComplete, On onError) {
    SendPost(RequestType::account_link_owner, {{"code", code}, {"reads", "all"}}, onComplete, onError);
  }
  static void UseAccountLink(Text code, On onComplete, On onError) {
    Put(RequestType::account_link, {{"code", code}}, onComplete, onError);
  }
  // The account that this device has left for another one, and can have back.
  static void DescribeLeftAccount(On onComplete, On onError) {
    Get(RequestType::account_link, {}, onComplete, onError);
  }
  static void TakeLeftAccountBack(On onComplete, On onError) {
    Post::Request(RequestType::account_link, http::Method::Delete, {}, onComplete, onError);
  }
  static void RequestChangeEmailToPhone(Text phoneNumber, On onComplete = {}, On onError = {}, Timeout timeout = {}) {
    SendPost(RequestType::change_email_to_phone, {{"phone_number", phoneNumber}}, onComplete, onError, timeout);
  }
  static void VerifyChangeEmailToPhone(Text phoneNumber, Text verifyCode, On onComplete = {}, On onError = {},
                                       Timeout timeout = {}) {
    Put(RequestType::change_email_to_phone, {{"phone_number", phoneNumber}, {"code", verifyCode}}, onComplete, onError,
        timeout);
  }

  // --- Configuration and state of the services ---
  // Requests for information that is the same for everybody. If the same request is already on its way, no second one
  // is sent, and all callers get its answer.
  static void GetAppConfig(On onComplete, On onError = {});
  static void GetServerTime(On onComplete, On onError = {}, Timeout timeout = {}) {
    Get(RequestType::serverTime, {}, onComplete, onError, timeout);
  }
  static void GetGameRules(On onComplete, On onError = {}) { Get(RequestType::game_rules, {}, onComplete, onError); }
  static void GetClanRules(On onComplete, On onError = {}) { Get(RequestType::clan_rules, {}, onComplete, onError); }
  static void GetZoruZadaRules(On onComplete, On onError = {}) {
    Get(RequestType::daro_rize_rules, {}, onComplete, onError);
  }
  static void GetOnlineActive(On onComplete, On onError = {}) {
    Get(RequestType::onlineActive, {}, onComplete, onError);
  }
  static void GetCountersAction(On onComplete = {}, On onError = {}) {
    Get(RequestType::get_counters, {}, onComplete, onError);
  }
  static void GetOnlineDataAction(On onComplete = {}, On onError = {}) {
    Get(RequestType::get_online_data, {}, onComplete, onError);
  }
  static void GetVisitorGameModeDataAction(Text gameModeName, On onComplete = {}, On onError = {}) {
    Get(RequestType::get_visitor_game_mode, {{"mode", gameModeName}}, onComplete, onError);
  }
};

}  // namespace veloria::requests
