#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;
class Toggle;

// The choice of any amount up to what the room's goal still takes. The back end knows only its own amounts, so that
// nothing opens it yet.
class ZoruZadaDonation : public Component {
 public:
  Ref<Object> donatePanel;
  Ref<Text> donateLbl;
  std::vector<Ref<Toggle>> steps;  // 100, 1000 and 10000

  void OnClickOpenDonatePanel();
  // How much a tap adds or takes; a step of its own has no mark.
  void SetDonateX(int val);
  void ResetDonateX();
  void IncreaseDonate();
  void DecreaseDonate();

  static void Describe(Type& type);

 private:
  void SetDonate(int amount);

  int donate_ = 0;
  int donateBaseIncrease_ = 100;
};

}  // namespace veloria
