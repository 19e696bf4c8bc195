#pragma once

#include <vector>

#include "engine/Component.h"
#include "rewards/wheel/SpinWheel.h"
#include "ui/Panels.h"

namespace veloria {

class Image;
class Text;
class Translation;

// One slot of the wheel of fortune, with the prize in it.
class SpinSlot : public Component {
 public:
  Ref<Image> icon;
  Ref<Image> card;        // a picture that is taller than the icon, and replaces it for prizes such as cards
  Ref<Object> legendary;  // the frame around an avatar that can be won on the golden wheel
  Ref<Text> itemCount;

  void Show(const SpinGifInfo& gift, bool isGolden);
  static void Describe(Type& type);
};

// The page with the wheel of fortune. The wheel is silver for the free spin of the day, and golden for spins that were
// bought or given.
class UISpin : public Component, public BackListener {
 public:
  static inline Ref<UISpin> instance;

  Ref<Object> disc;
  Ref<Image> discImage;
  Ref<Image> rimImage;
  Ref<Translation> title;
  Ref<Object> pointer;      // the pointer above the wheel, which shows the prize
  Ref<Object> prizeGlints;  // the glints above the prize when the wheel has stopped
  Ref<Object> glitter;      // the glitter that is visible while the silver wheel becomes a golden one
  std::vector<Ref<SpinSlot>> spin;
  Ref<Object> spinBtn;
  Ref<Object> spinWithAdsBtn;
  Ref<Object> goldenSpinBtn;
  Ref<Text> goldenSpinPrice;
  // The picture of a coin beside the price of a golden spin; hidden if the price is in tickets.
  Ref<Object> goldenSpinCoin;
  Ref<Object> goldenSpinTicket;
  Ref<Object> spinBackBtn;

  // Opens the wheel's page. The prizes on the wheel stay the same as last time if all of them can still be won. If
  // nothing can be won, the page doesn't open.
  static void OpenSpin();
  // Opens the wheel's page and turns the wheel for a golden spin that the player already has.
  static void OpenGold();
  bool IsGoldenSpinOffered() const;
  // Whether the wheel is turning, or has stopped and the player hasn't taken the prize yet.
  bool IsTurning() const { return isTurning_; }
  // Whether the wheel is turning, or has stopped and the player hasn't seen the prize yet.
  bool IsPrizeAwaited() const { return isTurning_ && !spinBackBtn->IsActive(); }

  // Turns the wheel. `withAd` is true if the player gets a second spin for watching a video advert.
  void Spin(bool withAd);
  void BuyGoldenSpin();
  // Called when the player wants to leave the wheel's page. Leaves it, or first offers to buy a golden spin.
  void CheckCanInitGoldenSpin();
  void OnBack() override;

  // Shows the button for leaving the wheel's page. Called when the player sees the prize.
  void ShowWayOut();
  // Puts new prizes on the wheel, after the player has taken the last one.
  void Refill(bool hasSpin);

  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void SetLook(bool isGolden);
  void HideButtons();
  bool Fill(const std::vector<SpinGifInfo>& table, bool hasSpin);
  void ShowSlots();
  Routine IEInitGoldenSpin(bool isOwned);
  Routine Turn(bool withAd);
  // Lets the pins between the wheel's slots push the pointer aside when they pass it.
  void LeanPointer();
  // Turns the amounts below the middle of the wheel over, because some Persian numbers read like others when they stand
  // on their heads, such as 85 and 57.
  void KeepAmountsUpright();
  void TellItIsOffline() const;

  SpinWheel wheel_;
  bool wheelInit_ = false;  // whether the wheel of fortune was filled with prizes, and hasn't been turned since
  bool normalSpinOnce_ = false;
  bool isGoldenSpinState_ = false;
  float lean_ = 0;  // by how many degrees the pointer leans aside
  bool isTurning_ = false;
};

}  // namespace veloria
