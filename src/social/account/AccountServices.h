#pragma once

#include <string>

#include "services/backend/VelorServicesSetting.h"

namespace veloria {

// Functions for the player's account: checks and offers that run when the game starts, and copying the account's id.
class AccountServices {
 public:
  // Asks the back end whether the account has a phone number, and repeats the question until there is an answer.
  static void CheckPhoneNumberRegistration();

  // Shows a gift, once, to players who were invited by a friend. Then may offer to move the account from an older
  // edition of the game.
  static void ShowReferralGiftPanel();
  // Offers, once, to move the account from an older edition of the game. Players who have registered a phone number
  // aren't asked.
  static void ShowTransferAccountPanel();

  // Redeems the gift code in the link by which the game was opened, if it has one.
  static void CheckGiftCodeIntent(const std::string& intentData);

  static void CopyID();
  // The address of the game in a store. If the store doesn't have the game, this is the game's own address.
  static std::string GetMarketLink(VelorServicesSetting::PurchaseType purchaseType);
};

}  // namespace veloria
