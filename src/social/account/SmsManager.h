#pragma once

#include <string>

#include "ui/Panels.h"

namespace veloria {

class InputField;
class Json;
class Text;
class Translation;

// Registers a phone number for the account, by a code in a text message. An account is moved from another device in the
// same way. One page is shown at a time: the number, the offer to move the account, or the code.
class SmsManager : public Component, public BackListener {
 public:
  static inline Ref<SmsManager> instance;

  Ref<Object> phonePage;
  Ref<Object> codePage;
  Ref<Object> recoveryPanel;
  Ref<Object> sendTransferBtn;  // the button that moves an existing account to this device
  Ref<Object> transferError;    // an error text, shown if the account can't be moved to this device
  // Shows the name, level and coins of the account that the player loses if they move another account to this device.
  Ref<Translation> presentAccount;
  // Shows which account gets the phone number, since several people may share this device.
  Ref<Translation> receiver;
  Ref<InputField> phoneNumberInput;
  Ref<InputField> codeNumberInput;
  Ref<Text> counterTxt;
  Ref<Translation> codeDisplayText;

  // Opens the panel. If a code is still valid, the panel asks for it, and otherwise for a number.
  static void OpenSmsVerificationPanel();
  void ResetAndCloseSmsVerificationPanel();

  void SubmitPhoneNumber();
  void RecoverAccount();
  void SubmitCode();

  void OnEnable() override;
  void Update() override;
  void OnBack() override;
  static void Describe(Type& type);

 private:
  // Offers to move the account to this device, or says that this isn't possible.
  void TransferAccount(bool canTransfer);
  // These two functions are for accounts that were registered with an e-mail address: they replace the address by a
  // phone number.
  void SubmitEmailToPhoneNumber();
  void VerifyEmailToPhoneNumberCode(const std::string& code);

  void ShowPage(const Ref<Object>& page);
  void ShowCodePage(const Json& sent);
  void OnNumberAnswer(const Json& reply);
  void OnEmailNumberAnswer(const Json& reply);
  void OnNumberVerified();
  void OnAccountRecovered();
  void Fail();

  int chanceSeconds_ = 0;
  bool isRecovery_ = false;
  std::string phoneNumber_;  // the phone number to which the text message with the code was sent
  std::pair<std::string, int> named_;
};

}  // namespace veloria
