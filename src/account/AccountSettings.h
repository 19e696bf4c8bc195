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
  // To the game's pages elsewhere, when it has them, and to those who help.
  Ref<Object> pageBtn;
  Ref<Object> channelBtn;
  Ref<Object> contactBtn;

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
  void OpenChannel();
  void OpenContactUs();
  static void AskIfSure();
  static void DeleteAccount();
};

}  // namespace veloria
