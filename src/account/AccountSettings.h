#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

// What the settings offer for the account: its phone number, its id, its end.
class AccountSettings : public Component {
 public:
  static inline Ref<AccountSettings> instance;

  Ref<Object> smsVerificationBtn;
  Ref<Object> deleteAccountBtn;
  Ref<Object> pageBtn;     // to the game's page elsewhere, when it has one
  Ref<Object> contactBtn;  // to those who help

  static bool IsDeleteAccountEnabled();

  // Shows the buttons that have something to do.
  void CheckSmsVerification();
  // Asks twice, then ends the account.
  void OnClickDeleteAccount();

  void Awake() override { instance = this; }
  void OnEnable() override { CheckSmsVerification(); }
  static void Describe(Type& type);

 private:
  void OpenPhone();
  void CopyID();
  void OpenPage();
  void OpenChannel(const std::string& address);
  void OpenContactUs();
  static void AskIfSure();
  static void DeleteAccount();
};

}  // namespace veloria
