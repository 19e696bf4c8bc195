#pragma once

#include <vector>

#include "engine/Component.h"
#include "rewards/RewardLook.h"

namespace veloria {

class Box;
class Image;
class StickerPreview;
class Text;

// One thing of an offer, or one amount. One of two things to choose from has a mark and can be tapped.
class OfferThing : public Component {
 public:
  Ref<Image> picture;
  Ref<StickerPreview> stickers;       // in its place, a few of a pack
  Ref<Text> label;                    // of an amount
  Ref<Object> owned;                  // shown on what he has already
  Ref<Object> choice;                 // shown on what can be chosen
  std::vector<Ref<Object>> selected;  // and on what was
  Ref<Box> frame;                     // one of these; it lies close around the picture, whatever its shape

  void Init(const GiftPanelReward& reward);
  void SetChoice(int index, bool isSelected);
  void Select();

  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  int index_ = -1;
};

}  // namespace veloria
