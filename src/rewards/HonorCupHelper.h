#pragma once

#include "engine/Component.h"
#include "services/packs/AssetBundlePack.h"

namespace veloria {

class Image;

// One honour cup, wherever cups are listed. A tap tells what it was won for.
class HonorCupHelper : public Component {
 public:
  int id = 0;
  Ref<Image> cupImage;

  void Init(const AssetBundlePack::Cup& honorCup);
  void OnClickThisHonorCup();
  static void Describe(Type& type);

 private:
  std::string descriptionEn_;
  std::string descriptionFa_;
};

}  // namespace veloria
