#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

// The part of the settings that concerns the account: its phone number, its id, and its deletion.
class AccountSettings : public Component {
 public:
  static inline Ref<AccountSettings> instance;

  Ref<Object> smsVerificationBtn;
  Ref<Object> deleteAccountBtn;
  // Buttons that open the game's pages on social networks and the contact to its support. Each is hidden if the
  // configuration has no address for it.
  Ref<Object> pageButton;
  Ref<Object> channelButton;
  Ref<Object> contactButton;
  Ref<Object> moveButton;  // takes the account along to another browser

  static bool IsDeleteAccountEnabled();

  // Shows or hides the buttons of the account settings, such as the one that registers a phone number.
  void CheckSmsVerification();
  // Asks the player twice, and then deletes the account.
  void OnClickDeleteAccount();

  void OnEnable() override { CheckSmsVerification(); }
  static void Describe(Type& type);

 private:
  void OpenPhone();
  void CopyID();
  void OpenPage();
  void OpenChannel();
  void OpenContactUs();
  void ShareAccount();
  static void AskIfSure();
  static void DeleteAccount();
};

}  // namespace veloria
