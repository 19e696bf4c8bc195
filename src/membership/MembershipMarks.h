#pragma once

#include "engine/Component.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

class Image;

// The player's own VIP tier and badge in the menu. Each mark opens what tells more of it.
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
