#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "services/packs/AssetBundlePack.h"

namespace veloria {

class Image;

// An honour cup in a list. A tap tells what the cup was won for.
class HonorCupHelper : public Component {
 public:
  int id = 0;
  Ref<Image> cupImage;

  void Init(const AssetBundlePack::Cup& honorCup);
  void OnClickThisHonorCup();
  static void Describe(Type& type);

 private:
  Words description_;
};

}  // namespace veloria
