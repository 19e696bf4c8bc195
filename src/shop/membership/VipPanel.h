#pragma once

#include <vector>

#include "engine/Component.h"

namespace veloria {

class Text;
class Translation;

// One kind of membership: what it brings, who has it, and the packs in which the shop sells it.
class VipCard : public Component {
 public:
  bool isPlus = false;
  Ref<Translation> description;
  Ref<Text> coin;
  Ref<Text> xp;
  Ref<Text> cup;
  Ref<Text> clientName;
  Ref<Text> clientId;
  std::vector<Ref<Object>> packs;
  Ref<Object> bargain;

  void VipInit();
  static void Describe(Type& type);
};

// The page about both kinds of membership, with the days that are left.
class VipPanel : public Component {
 public:
  static inline Ref<VipPanel> instance;

  Ref<Translation> vipDaysTitle;
  Ref<Object> days;
  std::vector<Ref<VipCard>> cards;

  // Opens the page about the VIP memberships.
  static void OnClickVipInfo();

  void Awake() override;
  void OnEnable() override { SetVipUI(); }
  static void Describe(Type& type);

 private:
  void SetVipUI();
};

}  // namespace veloria
