#pragma once

#include "engine/Component.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

class Image;

// Shows the player's VIP membership and badge in the menu. A tap on either opens a page that tells more.
class MembershipMarks : public Component {
 public:
  static inline Ref<MembershipMarks> instance;

  Ref<Image> vipIcon;
  Ref<Image> verifyClientImage;

  void SetVipUI();
  void ShowVip();
  void ShowBadge();
  void SetVerifyImage(VerificationType type);

  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
