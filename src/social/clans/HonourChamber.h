#pragma once

#include "rewards/HonorCupHelper.h"
#include "services/packs/AssetBundlePack.h"
#include "ui/lists/RowList.h"

namespace veloria {

// A shelf with up to nine honour cups.
class ClanHonorCupCellView : public Component {
 public:
  std::vector<Ref<HonorCupHelper>> honorCups;

  void SetData(const std::vector<AssetBundlePack::Cup>& cups);
  static void Describe(Type& type);
};

// The honour chamber: the window with all honour cups of a clan or a player.
class ClanHonorCupController : public RowList<AssetBundlePack::Cup, ClanHonorCupCellView, &AssetBundlePack::Cup::id> {
 public:
  static void Open(const std::vector<int>& cups);

  void Awake() override;
};

}  // namespace veloria
