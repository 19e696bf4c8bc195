#pragma once

#include <string>

#include "services/backend/VelorServicesSetting.h"

namespace veloria {

// What the account is known by, and what the start of the game does for it.
class AccountServices {
 public:
  // Asks the back end for the registered number until it answers.
  static void CheckPhoneNumberRegistration();

  // Once, for whoever came by an invitation. Then comes the offer to move the account.
  static void ShowReferralGiftPanel();
  // Once, for whoever had an older edition and hasn't registered a number.
  static void ShowTransferAccountPanel();

  // Redeems the gift code of a link, if it has one.
  static void CheckGiftCodeIntent(const std::string& intentData);

  static void CopyID();
  // Where a store has the game; the game's own address when that store has none.
  static std::string GetMarketLink(VelorServicesSetting::PurchaseType purchaseType);
};

}  // namespace veloria
