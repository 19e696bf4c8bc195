/*
 * Moves the player between cities and keeps the open one stored on the server. Each way of opening
 * a city requests a CityMapResponse and hands it to OpenCity, which first stores unsaved changes
 * and then lets Show replace the open city. Edits raise changes_, and SaveCurrentMap brings
 * stored_ up to it with one request at a time, whether a routine, a closing button or the next
 * city asked for it. Visited cities are kept in steps_, from which StepBack returns.
 */
#include "city/CityManager.h"

#include "base/Log.h"
#include "city/screen/CityUIManager.h"
#include "city/world/CityMap.h"
#include "city/world/CityWorld.h"
#include "engine/Describe.h"
#include "player/OwnId.h"
#include "services/backend/Social.h"
#include "services/backend/SwitchKey.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(CityManager)

namespace {

void TellOfNoCity() { Tell({.fa = "شهری پیدا نشد!", .en = "City not found!"}); }

void Call(const CityManager::Done& done) {
  if (done) done();
}

// Makes a callback that passes the server's answer to `read`, and calls `onError` if the answer can't be read.
template <typename Read>
Post::Callback Reading(Read read, CityManager::Done onError) {
  return [=](const Post::Respond& reply) {
    // The guard also covers what `read` calls, so an exception further down the chain ends in
    // onError too, not only an unreadable answer.
    if (!log::Guard("City", [&] { read(reply.data); })) Call(onError);
  };
}

Post::Callback Failing(CityManager::Done onError) {
  // Drops the server's answer. A caller whose message depends on the error, such as OpenCityOf,
  // passes its own callback instead.
  return [onError = std::move(onError)](const Post::Respond&) { Call(onError); };
}

}  // namespace

void CityManager::Describe(Type& type) {
  VELORIA_OPERATIONS(CityManager, OnClickOpenMyCityInMainMenu, OnClickOpenRandomCity);
}

// --- Opening ---

void CityManager::OnClickOpenMyCityInMainMenu() { OpenCityOf(OwnId(), false); }

void CityManager::OpenCityOf(const std::string& playerId, bool visitor) {
  UIManager::instance->ShowLoading(true);
  const auto fail = [](const std::string& word) {
    if (!TellIfGone(word)) TellOfFailure();
    UIManager::HideLoading();
  };
  Social::GetSouvenirCity(playerId, -1,
                          Reading(
                              [=, this](const std::string& reply) {
                                const CityMapResponse city = CityMapResponse::Read(reply);
                                bool& isRandom = randomCityHelper.isRandomCity;
                                const bool isOpen = IsCityPanelOpen();
                                // True only if the answer contains a city other than the open one.
                                // Opening the same city again therefore adds no step to the way
                                // back.
                                const bool leadsOn = city.city && !(isOpen && city.city->id == City().id);
                                if (isOpen && leadsOn) {
                                  // Remembers the city being left, before OpenCity replaces
                                  // response_ and isVisitor.
                                  steps_.push_back({response_.clientData.id, City().id, isVisitor, isRandom});
                                }
                                if (leadsOn || !visitor) isRandom = false;
                                OpenCity(city, visitor, &UIManager::HideLoading);
                              },
                              [fail] { fail(""); }),
                          [fail](const Post::Respond& error) { fail(error.data); });
}

void CityManager::OnClickOpenRandomCity() {
  UIManager::instance->ShowLoading(true);
  // Builds an error handler for a given message rather than running it, hence the second pair of
  // brackets where it is called at once.
  const auto fail = [this](void (*tell)()) {
    return [=, this] {
      randomCityHelper.isRandomCity = false;
      tell();
      UIManager::HideLoading();
    };
  };
  randomCityHelper.GetRandomCityIDs(
      [=, this] {
        // An empty list counts as a success for GetRandomCityIDs, which has already set
        // isRandomCity, so the failure handler has to reset it here.
        if (randomCityHelper.randomCityIDs.empty()) return fail(TellOfNoCity)();
        const RandomSouvenirCity& first = randomCityHelper.randomCityIDs.front();
        GetCityByID(
            first.ownerID, first.cityId,
            [this](const CityMapResponse& city) {
              randomCityHelper.currentRandomCityIndex = 0;
              OpenCity(city, true, &UIManager::HideLoading);
            },
            fail(TellOfFailure));
      },
      fail(TellOfFailure));
}

void CityManager::RandomCityHelper::GetRandomCityIDs(std::function<void()> onDone, std::function<void()> onError) {
  currentRandomCityIndex = -1;
  randomCityIDs.clear();
  Social::GetRandomSouvenirCities(Reading(
                                      [=, this](const std::string& reply) {
                                        // `value` throws if the text can't be read. Reading then
                                        // calls onError, and isRandomCity isn't set.
                                        const auto found = models::FromJson<RandomSouvenirCityResponse>(reply).value();
                                        randomCityIDs.assign(found.cities.begin(), found.cities.end());
                                        isRandomCity = true;
                                        onDone();
                                      },
                                      onError),
                                  Failing(onError));
}

void CityManager::GetCityByID(const std::string& clientId, int id, Got onDone, Done onError) {
  Social::GetSouvenirCity(clientId, id,
                          Reading([=](const std::string& reply) { onDone(CityMapResponse::Read(reply)); }, onError),
                          Failing(onError));
}

void CityManager::OpenCity(const CityMapResponse& data, bool visitor, Done onComplete) {
  // While the section is held, the open city is closed as well and no other is shown. onComplete
  // still runs, since callers use it to hide the loading sign.
  if (UIManager::instance->IsHeld()) {
    Leave();
    TellOfClosedSection();
    return Call(onComplete);
  }
  if (IsCurrentMapEdited()) {
    const Done fail = [=] {
      TellOfFailure();
      Call(onComplete);
    };
    // Goes through OpenCity again instead of straight to Show, so changes made while the first
    // ones were being sent are stored as well.
    const Got open = [=, this](const CityMapResponse& city) { OpenCity(city, visitor, onComplete); };
    return SaveCurrentMap(
        [=, this] {
          // The changes in the open city are stored now, so the next city can be opened. If that is the same city
          // again, it is requested from the server once more, since `data` is older than these changes.
          const bool isSame = data.city && data.city->id == City().id;
          isSame ? GetCityByID(data.clientData.id, data.city->id, open, fail) : open(data);
        },
        fail);
  }
  // Only the player's own missing city is founded. A visitor gets a message and stays where they
  // are.
  if (!data.city && !visitor) return FoundFirstCity(data, onComplete);
  if (!data.city) {
    TellOfNoCity();
  } else if (!log::Guard("OpenCity Err", [&] { Show(data, visitor); })) {
    Leave();
    TellOfFailure();
  }
  Call(onComplete);
}

void CityManager::FoundFirstCity(const CityMapResponse& data, Done onComplete) {
  const Done fail = [=] {
    TellOfFailure();
    Call(onComplete);
  };
  // Copied because `data` is a reference that may be gone when the server answers. The creation
  // reply supplies just the new city's id, so the city itself is requested next and goes through
  // OpenCity like any other.
  const std::string owner = data.clientData.id;
  Social::CreateSouvenirCity(data.clientData.name + "_City", 0,
                             Reading(
                                 [=, this](const std::string& reply) {
                                   GetCityByID(
                                       owner, models::FromJson<CityCreateResponse>(reply).value().cityId,
                                       [=, this](const CityMapResponse& city) { OpenCity(city, false, onComplete); },
                                       fail);
                                 },
                                 fail),
                             Failing(fail));
}

void CityManager::Show(const CityMapResponse& data, bool visitor) {
  // The page and its listeners are set up once, on the first city, and serve all later ones.
  // Adding the listeners on every call would count each edit several times.
  if (!panel_) {
    panel_ = Panels::Page("city/city");
    CityWorld::instance->edited.Add(*this, [this] {
      ++changes_;
      // The routine ends once everything is stored, so the next edit has to start it again.
      if (!saving_.IsRunning()) saving_ = StartRoutine(SaveWhileEdited());
    });
    CityWorld::instance->removed.Add(*this, [this](int souvenir) { inventory.RestoreSouvenir(souvenir); });
  }
  // If the screen was closed, the old way back no longer applies. While it is open, the steps
  // added by OpenCityOf must stay.
  if (!panel_->IsActive()) steps_.clear();
  response_ = data;
  isVisitor = visitor;
  CityWorld::instance->isVisitor = visitor;
  selectedMusicID = City().GetMetaData().value().musicID;
  std::string error;
  // By now response_ already holds the new city. The exception reaches the guard in OpenCity,
  // which closes the screen, so a half-loaded city doesn't stay open.
  if (!CityMap::TryLoadMapTiles(City().id, City().GetMapData(), error)) throw Error(error);
  // Read before OpenPanel changes it. `toggled` is raised here only if one city replaces another
  // on a visible screen.
  const bool wasShown = panel_->IsShown();
  UIManager::instance->OpenPanel(panel_);
  inventory.Fill(data.souvenirs);
  CityUIManager::instance->Init(data, visitor);
  if (wasShown) toggled.Invoke(true);
}

bool CityManager::IsCityPanelOpen() const { return panel_ && panel_->IsActive(); }

// --- Leaving ---

void CityManager::Leave() {
  randomCityHelper.isRandomCity = false;
  // Closes the screen but keeps response_, so SaveWhileEdited can still send remaining changes
  // under the right city id. To learn whether a city is open, ask IsCityPanelOpen, not response_.
  if (IsCityPanelOpen()) UIManager::instance->ClosePanel(panel_);
}

void CityManager::StepBack() {
  if (steps_.empty()) return Leave();
  const Step before = std::move(steps_.back());
  steps_.pop_back();
  UIManager::instance->ShowLoading(true);
  // The answer, the error and the timer share this flag, and whichever comes first sets it to
  // false. The others then do nothing, so a late answer can't reopen a city after the screen has
  // closed.
  const auto isAwaited = std::make_shared<bool>(true);
  const Done leave = [this, isAwaited] {
    if (!std::exchange(*isAwaited, false)) return;
    UIManager::HideLoading();
    Leave();
  };
  // Asks for the exact city that was left, which need not be the owner's first. OpenCityOf isn't
  // used, since it would record the city being left as a new step.
  GetCityByID(
      before.owner, before.city,
      [=, this](const CityMapResponse& city) {
        if (!std::exchange(*isAwaited, false)) return;
        // `isRandomCity` tells whether the player came to the open city by the button for random cities. If the
        // server's answer contains no city, the player stays where they are, so the value doesn't change.
        if (city.city) randomCityHelper.isRandomCity = before.isRandom;
        OpenCity(city, before.isVisitor, &UIManager::HideLoading);
      },
      leave);
  StartRoutine([leave]() -> Routine {
    // If the server hasn't sent the previous city after three seconds, the city's screen closes instead.
    co_await Seconds(3);
    leave();
  });
}

void CityManager::OnClickCloseCityFromVisitor() { StepBack(); }

void CityManager::OnClickCloseCityFromPlayer() {
  if (IsCurrentMapEdited()) UIManager::instance->ShowLoading(true);
  SaveCurrentMap(
      [this] {
        UIManager::HideLoading();
        StepBack();
      },
      [this] {
        UIManager::HideLoading();
        // Still edited means that the server gave no final answer: the city stays open and the
        // changes are kept for another try. If the server refused them for good, they count as
        // settled and the player leaves.
        if (IsCurrentMapEdited()) return TellOfBadLink();
        Leave();
        TellOfFailure();
      });
}

// --- Storing ---

void CityManager::SaveCurrentMap(Done onDone, Done onError) {
  // Waits if the city is already being sent to the server. Two requests at the same time could arrive in the wrong
  // order, and the older version would be stored.
  if (isStoring_) return waiting_.push_back({changes_, std::move(onDone), std::move(onError)});
  if (!IsCurrentMapEdited()) return Call(onDone);
  isStoring_ = true;
  waiting_.push_back({changes_, std::move(onDone), std::move(onError)});
  // `now` is the number of the last change in this request. Suppose change 7 is sent and change 8
  // follows meanwhile: on success stored_ becomes 7, a caller waiting for 7 is answered, and one
  // waiting for 8 causes another request.
  const auto end = [this, now = changes_](bool isSettled, Done Waiting::* then) {
    // Reset before the callers are served, or a repeated SaveCurrentMap would only queue itself
    // and nothing would be sent.
    isStoring_ = false;
    if (isSettled) stored_ = std::max(stored_, now);
    // Takes the whole list out first, because the callbacks can call SaveCurrentMap and add new
    // entries while the loop runs.
    for (const Waiting& one : std::exchange(waiting_, {})) {
      // If the city was changed while it was being sent, it is sent again. This isn't done if the server hasn't
      // answered, since the player would have to wait a second time.
      const bool goesOn = isSettled && one.changes > now;
      goesOn ? SaveCurrentMap(one.onDone, one.onError) : Call(one.*then);
    }
  };
  Social::UpdateSouvenirCity(
      City().id, "", "", models::ToString(CityMap::GetMapData()),
      [=](const Post::Respond&) { end(true, &Waiting::onDone); },
      [=](const Post::Respond& error) {
        // If the server refuses the city for good, it isn't sent again. Otherwise the player could never leave the
        // city.
        constexpr std::string_view final[] = {"400", "403", "404"};
        end(std::ranges::find(final, error.response_type) != std::end(final), &Waiting::onError);
      });
}

Routine CityManager::SaveWhileEdited() {
  constexpr float pause = 5;
  while (IsCurrentMapEdited()) {
    // Waits before sending, so that all edits of these five seconds share one request. If the
    // request fails without a final refusal, the city still counts as edited and the loop tries
    // again.
    co_await Seconds(pause);
    SaveCurrentMap({}, {});
    co_await While([this] { return isStoring_; });
  }
}

void CityManager::SaveSettings(const std::function<void(CityMetaData&)>& change, Done onDone, Done onError) {
  // Changes a copy, so the settings in response_ stay as they were if the request fails.
  CityMetaData settings = City().GetMetaData().value();
  change(settings);
  const std::string text = models::ToString(settings);
  Social::UpdateSouvenirCity(
      City().id, "", text, "",
      [=, this, id = City().id](const Post::Respond&) {
        // Keeps the city's new settings, since the next change has to be based on them.
        if (response_.city && response_.city->id == id) response_.city->metaDataStr = text;
        Call(onDone);
      },
      Failing(std::move(onError)));
}

void CityManager::SetCommentsState(bool state, Done onDone, Done onError) {
  SaveSettings([=](CityMetaData& settings) { settings.commentsEnabled = state; }, std::move(onDone),
               std::move(onError));
}

void CityManager::AddCity(int id) {
  auto& ids = response_.cityIds;
  // During a visit cityIds belongs to the answer about another player, so nothing is added. An id
  // that is already listed isn't added twice.
  if (!isVisitor && std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
}

void CityManager::Rename(int id, const std::string& name) {
  // Ignores a new name for a city that is no longer the open one.
  if (!response_.city || response_.city->id != id) return;
  response_.city->name = name;
  CityUIManager::instance->ShowName(name);
}

void CityManager::LikeCity(bool isLiked, std::function<void(CityReactionType)> onDone, Done onError) {
  const std::string order = "city " + std::to_string(City().id);
  Social::ReactionSouvenirCity(City().id,
                               Reading(
                                   [=](const std::string& reply) {
                                     // Reported before the answer is parsed, so it also happens if
                                     // the text turns out to be unreadable. A failed request
                                     // doesn't get here.
                                     SwitchKey::Answered(order);
                                     const auto answer = models::FromJson<CityClientReactionResponse>(reply).value();
                                     // Passes on the reaction that the server reports, not one
                                     // worked out from isLiked.
                                     onDone(static_cast<CityReactionType>(answer.reactionType));
                                   },
                                   onError),
                               Failing(onError), SwitchKey::Of(order, isLiked));
}

}  // namespace veloria
