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
  Ref<Image> card;        // of a thing that needs more height
  Ref<Object> legendary;  // the frame of avatars on the golden wheel
  Ref<Text> itemCount;

  void Show(const SpinGifInfo& gift, bool isGolden);
  static void Describe(Type& type);
};

// The wheel's page. It turns silver for the spin of the day, and golden for those that are bought or given.
class UISpin : public Component, public BackListener {
 public:
  static inline Ref<UISpin> instance;

  Ref<Object> disc;
  Ref<Image> discImage;
  Ref<Image> rimImage;
  Ref<Translation> title;
  Ref<Object> glitter;  // while it turns golden
  std::vector<Ref<SpinSlot>> spin;
  Ref<Object> spinBtn;
  Ref<Object> spinWithAdsBtn;
  Ref<Object> goldenSpinBtn;
  Ref<Text> goldenSpinPrice;
  Ref<Object> goldenSpinCoin;  // the price is in coins
  Ref<Object> goldenSpinTicket;
  Ref<Object> spinBackBtn;

  // Opens it as it was left, or with new prizes. Without any to win it stays closed.
  static void OpenSpin();
  // Opens it for a golden spin that is the player's already, and turns it.
  static void OpenGold();
  bool IsGoldenSpinOffered() const;
  // Until its prize is taken.
  bool IsTurning() const { return isTurning_; }
  // Until its prize is shown.
  bool IsPrizeAwaited() const { return isTurning_ && !spinBackBtn->IsActive(); }

  // `withAd`: for a film, once more.
  void Spin(bool withAd);
  void BuyGoldenSpin();
  // Leaves, or offers a golden spin first.
  void CheckCanInitGoldenSpin();
  void OnBack() override;

  // A prize is being shown: the player may go.
  void ShowWayOut();
  // It was taken. New prizes take their places.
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
  bool wheelInit_ = false;  // filled, and not yet turned
  bool normalSpinOnce_ = false;
  bool isGoldenSpinState_ = false;
  bool isTurning_ = false;
};

}  // namespace veloria
