#pragma once

#include <string>

#include "services/backend/VelorServicesSetting.h"

namespace veloria {

// Tasks for the player's account: copying its id, and what the start of the game does for it.
class AccountServices {
 public:
  // Asks the back end whether the account has a phone number, and repeats the question until there is an answer.
  static void CheckPhoneNumberRegistration();

  // Shows a gift, once, to players who came by a friend's invitation. Then offers to move the account.
  static void ShowReferralGiftPanel();
  // Shows an offer, once, to players who had an older edition of the game and haven't registered a phone number.
  static void ShowTransferAccountPanel();

  // Redeems the gift code in the link by which the game was opened, if it has one.
  static void CheckGiftCodeIntent(const std::string& intentData);

  static void CopyID();
  // The address of the game in a store. If the store doesn't have the game, this is the game's own address.
  static std::string GetMarketLink(VelorServicesSetting::PurchaseType purchaseType);
};

}  // namespace veloria
