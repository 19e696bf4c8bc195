#include "social/profile/ProfileHonours.h"

#include "base/Json.h"
#include "cosmetics/CardUtil.h"
#include "engine/draw/Image.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(AchievementBadge)
VELORIA_COMPONENT(ProfileHonours)
VELORIA_COMPONENT(ClanHonorCupController)

namespace {

// The pictures of all achievements, in the order in which players' devices number them.
const std::vector<Picture>& Badges() {
  static const std::vector<Picture> badges = [] {
    const auto file = ReadFile(Application::AssetsFolder() + "/achievements.json");
    std::vector<Picture> pictures;
    for (const Json& record : Json::Parse(file.value_or(""))["achievements"].Entries()) {
      pictures.push_back(Picture::Named(record["picture"].As<std::string>()));
    }
    return pictures;
  }();
  return badges;
}

}  // namespace

void AchievementBadge::Describe(Type& type) {
  type.Field("badge", &AchievementBadge::badge);
  type.Field("stars", &AchievementBadge::stars);
}

void AchievementBadge::LeaderBoardInit(int index, int level) {
  const bool isKnown = index >= 0 && index < static_cast<int>(Badges().size());
  GetObject().SetActive(isKnown);
  if (!isKnown) return;
  badge->picture = Badges()[static_cast<std::size_t>(index)];
  for (std::size_t i = 0; i < stars.size(); ++i) stars[i]->SetActive(static_cast<int>(i) < level - 1);
}

void ProfileHonours::Describe(Type& type) {
  type.Field("achievementParent", &ProfileHonours::achievementParent);
  type.Field("achievementNoContent", &ProfileHonours::achievementNoContent);
  type.Field("cupParent", &ProfileHonours::cupParent);
  type.Field("honorChamberNoContent", &ProfileHonours::honorChamberNoContent);
  type.Operation("OnClickShowAllHonorCups", &ProfileHonours::OnClickShowAllHonorCups);
}

void ProfileHonours::ShowAchievements(Object& parent, const std::vector<int>& pairs) {
  parent.DestroyChildren();
  for (std::size_t i = 0; i + 1 < pairs.size(); i += 2) {
    Instantiate("main/achievement", &parent).Get<AchievementBadge>().LeaderBoardInit(pairs[i], pairs[i + 1]);
  }
}

void ProfileHonours::ShowCups(Object& parent, const std::vector<int>& cups) {
  parent.DestroyChildren();
  for (const int id : cups) {
    Instantiate("main/honour-cup", &parent).Get<HonorCupHelper>().Init(HonorCupUtil::GetHonorCupById(id));
  }
}

void ProfileHonours::Fill(const Profile& profile) {
  ShowAchievements(*achievementParent, profile.data.achievementIndexes);
  achievementNoContent->SetActive(profile.data.achievementIndexes.size() < 2);
  cups_ = profile.data.chamberCups;
  ShowCups(*cupParent, cups_);
  honorChamberNoContent->SetActive(profile.data.chamberCups.empty());
}

void ProfileHonours::OnClickShowAllHonorCups() {
  static Ref<Object> panel;
  UIManager& ui = *UIManager::instance;
  if (!panel) panel = BuildPart("main/honour-chamber", ui.GetObject().Get("pages"));
  std::vector<AssetBundlePack::Cup> cups;
  for (const int id : cups_) cups.push_back(HonorCupUtil::GetHonorCupById(id));
  panel->FindBelow<ClanHonorCupController>()->LoadData(std::move(cups));
  panel->MoveLast();
  ui.OpenPopup(panel);
}

}  // namespace veloria
