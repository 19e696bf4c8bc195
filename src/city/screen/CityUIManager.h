#pragma once

#include "city/CityModels.h"
#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

class Animation;
class Button;
class CityLockPanel;
class CityOptionsPanelHelper;
class CitySheet;
class CitySouvenirCard;
class CitySouvenirsController;
class CityVisitorController;
class CityVisitorPanel;
class CommentPanel;
class Text;
class Toggle;

// The screen of a city. It shows the city's name, how often the city was liked and viewed, the arrows to other cities,
// and the buttons for the city's owner or for a visitor.
class CityUIManager : public Component, public BackListener {
 public:
  static inline Ref<CityUIManager> instance;

  // The labels with the city's name: one for its owner, and one for visitors.
  std::vector<Ref<Text>> cityNameText;
  std::vector<Ref<Text>> cityLikesText;
  std::vector<Ref<Text>> cityViewsText;
  Ref<Button> nextCityButton;
  Ref<Button> previousCityButton;
  Ref<Object> arrows;              // the parent of the two buttons for the next and the previous city
  Ref<Animation> cloudsAnimation;  // clouds that cover the city while another one is loaded
  Ref<CitySheet> sheet;
  Ref<Object> souvenirs;  // the parent of the souvenirs that stand in the city

  Ref<Object> ownerHead;
  Ref<Object> ownerTools;
  Ref<Object> tapGuide;  // tells that a souvenir has to be tapped before it can be dragged
  Ref<CitySouvenirsController> citySouvenirsForPlayerController;
  Ref<CityOptionsPanelHelper> cityOptionsPanelHelper;
  Ref<CityLockPanel> cityLockPanelObj;

  Ref<Object> visitorTools;
  Ref<CityVisitorPanel> visitorPanel;
  Ref<CitySouvenirsController> citySouvenirsForVisitorController;
  Ref<CitySouvenirCard> souvenirInfoPanel;

  Ref<CityVisitorController> recentVisitorsController;
  Ref<CommentPanel> comments;
  Ref<Toggle> commentsLockToggle;

  void Init(const CityMapResponse& response, bool isVisitor);
  void ShowName(const std::string& name);
  void CountLike(int change);

  void OnClickNextCity() { Step(1); }
  void OnClickPreviousCity() { Step(-1); }
  void OnClickClearMap();
  void OnClickCommentsLockToggle(bool isOn);
  void OnClickClose();

  void OnBack() override;
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(Type& type);

 private:
  void ResetUI();
  void ShowCounters();
  void ShowSelection();
  // Shows the hint about dragging souvenirs only while one stands in the city.
  void ShowGuide();
  void OpenComments();
  // The number of cities between which the player can switch with the two arrows. On a tour of random cities these are
  // the cities that the server has chosen. Otherwise they are all cities of the visited player, or all that the player
  // can have themselves.
  int CityCount() const;
  bool IsRandomCity() const;
  void ShowArrows();
  void Step(int direction);
  void Travel(int index);
  void Arrive();

  int currentCityIndex_ = 0;
  int totalLikesCount_ = 0;
  int totalViewsCount_ = 0;
};

}  // namespace veloria
