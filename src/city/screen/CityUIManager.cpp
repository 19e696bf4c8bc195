/*
 * Runs the screen around a city, for its owner and for visitors. Awake connects it to the events
 * of the world, the inventory and the sheet, and Init fills it from the response for one city. The
 * arrows lead through Step, which either offers a city that the owner hasn't bought or calls
 * Travel to load another one behind closing clouds. `currentCityIndex_` is a position in the list
 * that CityCount measures: the random cities during a random visit, otherwise the cities of one
 * player. The two must refer to the same list.
 */
#include "city/screen/CityUIManager.h"

#include "city/CityConfig.h"
#include "city/CityManager.h"
#include "city/screen/CityLists.h"
#include "city/screen/CityPurchases.h"
#include "city/screen/CitySheet.h"
#include "city/screen/CitySouvenirPanels.h"
#include "city/screen/CityVisitorPanel.h"
#include "city/world/CityCameraController.h"
#include "city/world/CityWorld.h"
#include "city/world/GridManager.h"
#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Text.h"
#include "engine/text/StringExtensionsUtil.h"
#include "engine/ui/Button.h"
#include "engine/ui/Language.h"
#include "engine/ui/Toggle.h"
#include "games/progression/TutorialHint.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "social/comments/CommentPanel.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(CityUIManager)

namespace {

CityManager& Manager() { return *CityManager::instance; }

void Write(const std::vector<Ref<Text>>& labels, const std::string& text) {
  for (const Ref<Text>& label : labels) label->text = text;
}

}  // namespace

void CityUIManager::Describe(Type& type) {
  VELORIA_FIELDS(CityUIManager, cityNameText, cityLikesText, cityViewsText, nextCityButton, previousCityButton, arrows,
                 cloudsAnimation, sheet, souvenirs, ownerHead, ownerTools, tapGuide, citySouvenirsForPlayerController,
                 cityOptionsPanelHelper, cityLockPanelObj, visitorTools, visitorPanel,
                 citySouvenirsForVisitorController, souvenirInfoPanel, recentVisitorsController, comments,
                 commentsLockToggle);
  VELORIA_OPERATIONS(CityUIManager, OnClickNextCity, OnClickPreviousCity, OnClickClearMap, OnClickCommentsLockToggle,
                     OnClickClose);
}

void CityUIManager::Awake() {
  CityWorld& world = *CityWorld::instance;
  world.selectionChanged.Add(*this, [this] { ShowSelection(); });
  world.looked.Add(*this, [this](int souvenir) {
    souvenirInfoPanel->SetupSouvenirInfoPanel(souvenir);
    UIManager::instance->OpenPopup(souvenirInfoPanel->GetObject());
  });
  // Placing or removing a souvenir can also change whether the city is empty, so the guide is
  // updated together with the list.
  Manager().inventory.changed.Add(*this, [this] {
    citySouvenirsForPlayerController->LoadSouvenirs(Manager().inventory.GetUpdatedCitySouvenirsList(), Reload::InPlace);
    ShowGuide();
  });
  // The sheet passes the name of the page that was just opened. These two pages are filled at that
  // moment; the others need no work here.
  sheet->opened.Add(*this, [this](const std::string& content) {
    if (content == "comments") OpenComments();
    if (content == "visitors") recentVisitorsController->ReloadList(Reload::FromStart);
  });
}

void CityUIManager::OnEnable() {
  // The screen can be enabled before any city has been loaded; then there is nothing to announce
  // yet.
  if (Manager().Response().city) CityManager::toggled.Invoke(true);
}

void CityUIManager::OnDisable() {
  if (!CityManager::instance) return;  // when the whole game is being closed, the city's screen needn't be tidied up
  // Travel turns the clouds on. Turning them off here keeps an interrupted journey from leaving
  // them over the next city that is opened.
  cloudsAnimation->GetObject().SetActive(false);
  CityManager::toggled.Invoke(false);
}

// --- A city ---

void CityUIManager::Init(const CityMapResponse& response, bool isVisitor) {
  const CityData& city = response.city.value();
  const auto& ids = response.cityIds;
  const auto known = std::ranges::find(ids, city.id);
  // With the ids 12, 40 and 41, city 40 gets position 1; a city that isn't in the list gets 0.
  // During a random visit the position comes from the helper, since `cityIds` lists the cities of
  // one owner and not the random ones.
  currentCityIndex_ = IsRandomCity()       ? Manager().randomCityHelper.currentRandomCityIndex
                      : known == ids.end() ? 0
                                           : static_cast<int>(known - ids.begin());
  totalLikesCount_ = response.totalLikesCount;
  totalViewsCount_ = response.totalViewsCount;
  // Comes before the rest, so that the selection, the open sheet and the lock panel of the
  // previous city are gone when the new content appears. It also brings back the souvenirs that
  // Step hides for a city that is for sale.
  ResetUI();
  sheet->SetUp(isVisitor);
  ownerHead->SetActive(!isVisitor);
  ownerTools->SetActive(!isVisitor);
  visitorTools->SetActive(isVisitor);
  ShowName(city.name);
  ShowCounters();
  ShowArrows();
  recentVisitorsController->LoadData({city.recentVisitors.begin(), city.recentVisitors.end()});
  CitySouvenirsController& list = isVisitor ? *citySouvenirsForVisitorController : *citySouvenirsForPlayerController;
  list.LoadSouvenirs(Manager().inventory.GetUpdatedCitySouvenirsList(), Reload::FromStart);
  if (isVisitor) visitorPanel->Show(response);
  ShowGuide();
  Arrive();
}

void CityUIManager::ResetUI() {
  CityWorld::instance->CloseSelection();
  CityCameraController::instance->ResetCameraPosition();
  sheet->Close();
  cityLockPanelObj->GetObject().SetActive(false);
  souvenirs->SetActive(true);
}

void CityUIManager::ShowName(const std::string& name) {
  // A new city gets its name from the game. Many owners are called "Guest" with a number then, and choose their own
  // name later.
  const std::string& owner = Manager().Response().clientData.name;
  // For the owner "Sara", "Sara_City" counts as given. So does "Guest123_City", which the city
  // keeps if its owner was a guest when it was founded; both are shown as "Sara's city". A chosen
  // name such as "Harbor" is shown unchanged.
  const bool isGiven = name == owner + "_City" || (name.starts_with("Guest") && name.ends_with("_City"));
  Write(cityNameText, isGiven ? Present({.fa = "شهر " + owner, .en = owner + "'s city"}) : name);
}

void CityUIManager::CountLike(int change) {
  totalLikesCount_ += change;
  ShowCounters();
}

void CityUIManager::ShowCounters() {
  Write(cityLikesText, StringExtensionsUtil::FormatNumber(totalLikesCount_));
  Write(cityViewsText, StringExtensionsUtil::FormatNumber(totalViewsCount_));
}

void CityUIManager::ShowSelection() {
  // The options need a selected tile that isn't being dragged. Without a tile the method stops
  // after hiding them, since SetupPanel needs one.
  const Ref<CityTileController>& tile = CityWorld::instance->currentSelectedTile;
  // Hides the buttons above the city while its owner drags a souvenir.
  const bool isMoving = static_cast<bool>(CityWorld::instance->currentDraggedItem);
  cityOptionsPanelHelper->GetObject().SetActive(tile && !isMoving);
  arrows->SetActive(!isMoving);
  if (!tile) return;
  cityOptionsPanelHelper->SetupPanel(*tile);
  TutorialHint::MarkDone("Tutorial_City");
}

void CityUIManager::ShowGuide() { tapGuide->SetActive(!GridManager::instance->GetAllTiles().empty()); }

void CityUIManager::OpenComments() {
  const CityData& city = Manager().City();
  const bool isOpen = city.GetMetaData().value().commentsEnabled;
  // Set silently, so that showing the stored state doesn't count as a tap and send a request
  // through OnClickCommentsLockToggle.
  commentsLockToggle->SetSilently(isOpen);
  // Switching comments off closes them for visitors, but not for the owner or a chat admin:
  // `isClosed` is true only if all three of its conditions hold.
  comments->Open({.id = city.id,
                  .request = &Social::CommentSouvenirCity,
                  .reactions = "city_comment_like_history",
                  .question = areYouSure,
                  .isOwn = !Manager().isVisitor,
                  .isClosed = !isOpen && Manager().isVisitor && !GameSettings::IsChatAdmin()});
}

// The toggle has already moved when this runs. If the request fails, it is put back silently;
// otherwise the correction would send a request of its own.
void CityUIManager::OnClickCommentsLockToggle(bool isOn) {
  const auto fail = [=, this] {
    TellOfFailure();
    commentsLockToggle->SetSilently(!isOn);
  };
  Manager().SetCommentsState(isOn, &UIManager::HideLoading, WhileLoading(fail));
}

void CityUIManager::OnClickClearMap() {
  PopupManager::Ask(
      {.fa = "آیا از خالی کردن این شهر مطمئن هستید؟", .en = "Are you sure you want to clear this city?"},
      [] {
        CityWorld& world = *CityWorld::instance;
        // Ends the selection before its tile is removed. The `edited` event follows once after the
        // loop, when the whole city is empty.
        world.CloseSelection();
        for (CityTileController* tile : GridManager::instance->GetAllTiles()) tile->Remove(false);
        world.edited.Invoke();
      },
      PopupManager::type::Danger);
}

void CityUIManager::OnClickClose() {
  Manager().isVisitor ? Manager().OnClickCloseCityFromVisitor() : Manager().OnClickCloseCityFromPlayer();
}

// Goes back one layer at a time: first the sheet closes, then the selection ends, and only then
// does the player leave the city.
void CityUIManager::OnBack() {
  CityWorld& world = *CityWorld::instance;
  if (sheet->IsOpen()) return sheet->Close();
  world.currentSelectedTile ? world.CloseSelection() : OnClickClose();
}

// --- Other cities ---

bool CityUIManager::IsRandomCity() const { return Manager().isVisitor && Manager().randomCityHelper.isRandomCity; }

// An owner can also step to cities that are still for sale. With 2 cities and 5 prices there are 5
// positions, and positions 2 to 4 show the lock panel. A visitor sees just the 2 cities that
// exist.
int CityUIManager::CityCount() const {
  if (IsRandomCity()) return static_cast<int>(Manager().randomCityHelper.randomCityIDs.size());
  const std::size_t owned = Manager().Response().cityIds.size();
  return static_cast<int>(Manager().isVisitor ? owned : std::max(owned, CityConfig::cityUnlockCosts.size()));
}

void CityUIManager::ShowArrows() {
  // Enables the arrows that lead to the next and the previous city. If the player is visiting random cities, the arrow
  // at the last one leads back to their own city.
  nextCityButton->interactable = currentCityIndex_ < CityCount() - 1 || IsRandomCity();
  previousCityButton->interactable = currentCityIndex_ > 0;
}

// There is no check for positions below 0, because ShowArrows disables the previous arrow at
// position 0.
void CityUIManager::Step(int direction) {
  const int index = currentCityIndex_ + direction;
  if (index >= CityCount()) return OnClickClose();
  const int owned = static_cast<int>(Manager().Response().cityIds.size());
  if (Manager().isVisitor || index < owned) return Travel(index);
  // A city for sale has no response and so no Init, which is why the position is set here. ResetUI
  // must run before the lines that hide things, because it shows the souvenirs and hides the lock
  // panel.
  currentCityIndex_ = index;
  ResetUI();
  souvenirs->SetActive(false);
  ownerTools->SetActive(false);
  ShowArrows();
  cityLockPanelObj->Show(index, owned);
}

void CityUIManager::Travel(int index) {
  const bool isRandom = IsRandomCity();
  // Whether the player is still in the city in which they tapped the arrow. They may have gone to another one
  // meanwhile.
  const auto isHere = [this, from = Manager().City().id, isVisitor = Manager().isVisitor] {
    return IsShown() && Manager().City().id == from && Manager().isVisitor == isVisitor;
  };
  // Both arrows stay disabled during the journey, so that a second tap can't start another one.
  // Init enables them again on arrival, and `fail` does so if the player stays.
  nextCityButton->interactable = previousCityButton->interactable = false;
  CityWorld::instance->CloseSelection();
  cloudsAnimation->GetObject().SetActive(true);
  cloudsAnimation->Play("city-clouds-close");
  const CityManager::Done fail = [=, this] {
    if (!isHere()) return;
    TellOfFailure();
    Arrive();
    ShowArrows();
  };
  const auto open = [=, this](const CityMapResponse& city) {
    if (!isHere()) return;
    if (!city.city) return fail();
    // Waits until the clouds have closed, so that the change of city happens behind them. The
    // player may leave during this wait, hence the second check of `isHere`.
    StartRoutine([=, this]() -> Routine {
      co_await While([clouds = cloudsAnimation] { return clouds->IsPlaying(); });
      if (!isHere()) co_return;
      // Must be set before Init reads it for the new city. Since it changes only here, a failed
      // journey keeps the old position.
      if (isRandom) Manager().randomCityHelper.currentRandomCityIndex = index;
      Manager().OpenCity(city, Manager().isVisitor);
    });
  };
  // Asks for the next city only after the present map has been saved. If the saving fails, the
  // journey ends and the player stays with their changes.
  Manager().SaveCurrentMap(
      [=] {
        const CityMapResponse& here = Manager().Response();
        const auto place = static_cast<std::size_t>(index);
        if (!isRandom) return CityManager::GetCityByID(here.clientData.id, here.cityIds.at(place), open, fail);
        const RandomSouvenirCity& next = Manager().randomCityHelper.randomCityIDs.at(place);
        CityManager::GetCityByID(next.ownerID, next.cityId, open, fail);
      },
      fail);
}

// Does nothing if the city was opened without a journey, since the clouds are inactive then. The
// opening is queued because a failure can arrive while the clouds are still closing.
void CityUIManager::Arrive() {
  if (cloudsAnimation->GetObject().IsActive()) cloudsAnimation->Queue("city-clouds-open");
}

}  // namespace veloria
