#pragma once

#include <string>

#include "engine/Component.h"
#include "social/account/AccountCard.h"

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
  Ref<Object> backButton;  // takes the account back that this device has left for the present one

  static bool IsDeleteAccountEnabled();

  // Shows or hides the buttons of the account settings, such as the one that registers a phone number.
  void CheckSmsVerification();
  // Asks the player twice, and then deletes the account.
  void OnClickDeleteAccount();

  void OnEnable() override {
    CheckSmsVerification();
    FindLeftAccount();
  }
  static void Describe(Type& type);

 private:
  void OpenPhone();
  void CopyID();
  void OpenPage();
  void OpenChannel();
  void OpenContactUs();
  void ShareAccount();
  void TakeBack();
  // Shows the button for the account that this device has left, if there is one.
  void FindLeftAccount();
  static void AskIfSure();
  static void DeleteAccount();

  AccountCard left_;
};

}  // namespace veloria
