#pragma once

#include "engine/Component.h"

namespace veloria {

class FriendsController;

// Lists the favourite friends, so that the player can choose who gets the avatar that a message in the inbox offers.
class AvatarGiftPanel : public Component {
 public:
  Ref<FriendsController> favourites;

  static void Open();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
