#pragma once

#include <vector>

#include "engine/Component.h"
#include "ui/Panels.h"
#include "wheel/SpinWheel.h"

namespace veloria {

class Image;
class Text;
class Translation;

// A prize on the wheel.
class SpinSlot : public Component {
 public:
  Ref<Image> icon;
  Ref<Image> card;        // a higher picture, for prizes such as cards
  Ref<Object> legendary;  // the frame around avatars on the golden wheel
  Ref<Text> itemCount;

  void Show(const SpinGifInfo& gift, bool isGolden);
  static void Describe(Type& type);
};

// The wheel's page. The wheel is silver for the free spin of the day, and golden for spins that were bought or given.
class UISpin : public Component, public BackListener {
 public:
  static inline Ref<UISpin> instance;

  Ref<Object> disc;
  Ref<Image> discImage;
  Ref<Image> rimImage;
  Ref<Translation> title;
  Ref<Object> glitter;  // shown while the wheel turns from silver to golden
  std::vector<Ref<SpinSlot>> spin;
  Ref<Object> spinBtn;
  Ref<Object> spinWithAdsBtn;
  Ref<Object> goldenSpinBtn;
  Ref<Text> goldenSpinPrice;
  Ref<Object> goldenSpinCoin;  // shown if the price is in coins
  Ref<Object> goldenSpinTicket;
  Ref<Object> spinBackBtn;

  // Opens the page as it was left, or with new prizes. If nothing can be won, the page stays closed.
  static void OpenSpin();
  // Opens the page and turns a golden spin that already belongs to the player.
  static void OpenGold();
  bool IsGoldenSpinOffered() const;
  // Whether the wheel is turning, or its prize wasn't taken yet.
  bool IsTurning() const { return isTurning_; }
  // Whether the wheel is turning, or its prize wasn't shown yet.
  bool IsPrizeAwaited() const { return isTurning_ && !spinBackBtn->IsActive(); }

  // `withAd` is set if the player has watched a video advert to turn the wheel again.
  void Spin(bool withAd);
  void BuyGoldenSpin();
  // Leaves the page, or offers a golden spin first.
  void CheckCanInitGoldenSpin();
  void OnBack() override;

  // Shows the button for leaving the page. Called when the prize is being shown.
  void ShowWayOut();
  // Puts new prizes on the wheel. Called when the player has taken the prize.
  void Refill(bool hasSpin);

  void Awake() override { instance = this; }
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
  void TellItIsOffline() const;

  SpinWheel wheel_;
  bool wheelInit_ = false;  // whether the wheel is filled and hasn't turned yet
  bool normalSpinOnce_ = false;
  bool isGoldenSpinState_ = false;
  bool isTurning_ = false;
};

}  // namespace veloria
