#pragma once

#include "city/CityInventory.h"
#include "city/CityModels.h"
#include "engine/ui/Event.h"

namespace veloria {

// The city that is open: where it comes from, what of it is stored, and who may change it. The town itself is
// CityWorld, what lies over it CityUIManager; both are built with the first city.
class CityManager : public Component {
 public:
  using Done = std::function<void()>;
  using Got = std::function<void(const CityMapResponse&)>;

  static inline Ref<CityManager> Instance;
  // True: a city comes into view, or another one takes its place. False: none is seen any more, since it was left or
  // something else fills the screen.
  static inline Event<bool> toggled;

  bool isVisitor = false;
  int selectedMusicID = -1;  // the city's song; -1: none
  CityInventory inventory;

  // --- A walk through others' cities ---
  struct RandomCityHelper {
    bool isRandomCity = false;
    std::vector<RandomSouvenirCity> randomCityIDs;
    int currentRandomCityIndex = -1;

    void GetRandomCityIDs(std::function<void()> onDone, std::function<void()> onError);
  };
  RandomCityHelper randomCityHelper;

  // --- Opening ---
  void OnClickOpenMyCityInMainMenu();
  void OnClickOpenRandomCity();
  // A player's first city.
  void OpenCityOf(const std::string& playerId, bool visitor);
  // Stores first what its owner changed in the city that was open. `onComplete` is called whatever comes of it.
  void OpenCity(const CityMapResponse& data, bool visitor, Done onComplete = {});
  static void GetCityByID(const std::string& clientId, int id, Got onDone, Done onError);
  bool IsCityPanelOpen() const;  // it may lie below something else
  // What is open; throws Error when there is none.
  const CityMapResponse& Response() const { return response_; }
  const CityData& City() const { return response_.city.value(); }

  // --- Leaving ---
  void OnClickCloseCityFromVisitor();
  void OnClickCloseCityFromPlayer();

  // --- Storing ---
  bool IsCurrentMapEdited() const { return changes_ != stored_; }
  void SaveCurrentMap(Done onDone, Done onError);
  // Changes one of the open city's settings and leaves the others:
  //   SaveSettings([=](CityMetaData& settings) { settings.musicID = id; }, onDone, onError);
  void SaveSettings(const std::function<void(CityMetaData&)>& change, Done onDone, Done onError);
  void SetCommentsState(bool state, Done onDone, Done onError);

  // What the player has bought, as soon as it is sure.
  void AddCity(int id);
  void Rename(int id, const std::string& name);

  // Likes the open city, or no longer, if he sees that he does.
  void LikeCity(bool isLiked, std::function<void(CityReactionType)> onDone, Done onError);

  void Awake() override { Instance = this; }
  static void Describe(Type& type);

 private:
  void Show(const CityMapResponse& data, bool visitor);
  void FoundFirstCity(const CityMapResponse& data, Done onComplete);
  void Leave();
  // To the city from which he has come here, else out.
  void StepBack();
  // A player who is torn away from his city finds nearly all of it again, even if he built without a rest.
  Routine SaveSoon();

  int changes_ = 0;  // of towns since the start
  int stored_ = 0;   // how many of them the back end knows, or won't take
  RoutineHandle saving_;
  bool isStoring_ = false;
  // Who waits for the answer: how many changes his town has, and what he does then.
  struct Waiting {
    int changes = 0;
    Done onDone, onError;
  };
  std::vector<Waiting> waiting_;
  CityMapResponse response_;
  struct Step {
    std::string owner;
    int city = 0;
    bool isVisitor = false;
    bool isRandom = false;  // on a walk, which goes on from there
  };
  std::vector<Step> steps_;  // the cities from which he has gone on to others
  Ref<Object> panel_;
};

}  // namespace veloria
