#pragma once

#include <string>

#include "ui/Panels.h"

namespace veloria {

class InputField;
class Json;
class Text;
class Translation;

// Binds a phone number to the account by a code in a text message, and takes an account over from another device in the
// same way. One field is shown at a time: the number, the offer to take the account over, the code.
class SmsManager : public Component, public BackListener {
 public:
  static inline Ref<SmsManager> instance;

  Ref<Object> phonePage;
  Ref<Object> codePage;
  Ref<Object> recoveryPanel;
  Ref<Object> sendTransferBtn;      // on that page
  Ref<Object> transferError;        // in its place when the account can't be moved
  Ref<Translation> presentAccount;  // what he gives up for it
  Ref<Translation> receiver;        // the account that gets the number; several people may share this device
  Ref<InputField> phoneNumberInput;
  Ref<InputField> codeNumberInput;
  Ref<Text> counterTxt;
  Ref<Translation> codeDisplayText;

  // Shows the panel with what it is about: a code that still holds, or the number.
  static void OpenSmsVerificationPanel();
  void ResetAndCloseSmsVerificationPanel();

  void SubmitPhoneNumber();
  void RecoverAccount();
  void SubmitCode();

  void Awake() override;
  void Update() override;
  void OnBack() override;
  static void Describe(Type& type);

 private:
  // Offers to move the account here, or says that it failed.
  void TransferAccount(bool canTransfer);
  // An account that was known by an e-mail address changes it for the number, by requests of its own.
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
  std::string phoneNumber_;  // to which the code went
  std::pair<std::string, int> named_;
};

}  // namespace veloria
