#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "lists/ListController.h"

namespace veloria {

class Button;
class FriendsController;
class InputField;
class Toggle;
class Translation;

// The screen with friends on one page and requests on the other, and with the field for a new friend's id.
class FriendsScreen : public Component {
 public:
  Ref<FriendsController> friendsController;
  Ref<FriendsController> friendRequestsController;
  Ref<Object> loading;  // shown until the messages are known
  Ref<Toggle> friendsTab;
  Ref<Toggle> requestsTab;
  Ref<InputField> friendIdInput;
  Ref<Translation> resultText;
  Ref<Button> refresh;

  void ShowPage(bool showsRequests);
  void SendRequest();
  // Asks anew for what the page shows, at most every ten seconds.
  void ManualRefresh();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);

 private:
  // Waits until the last messages are known before the friends are shown, since these messages order them: so players
  // see the friends in their final places at once.
  Routine WaitForMessages(Reload how);
  void Fill(Reload how = Reload::InPlace);
  void ShowResult(const Words& words, Color color = {});

  std::string asked_;  // the id whose request is on its way
  bool isWaiting_ = false;
  bool isFull_ = false;   // whether nobody else can be asked
  bool wasFull_ = false;  // whether nobody else could be asked at some time since the page was opened
};

}  // namespace veloria
