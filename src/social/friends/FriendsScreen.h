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

// The screen with the friends on one page and the friend requests on the other, and with a field for the id of a new
// friend.
class FriendsScreen : public Component {
 public:
  Ref<FriendsController> friendsController;
  Ref<FriendsController> friendRequestsController;
  Ref<Object> loading;  // shown until the friends' last messages have been loaded
  Ref<Toggle> friendsTab;
  Ref<Toggle> requestsTab;
  Ref<InputField> friendIdInput;
  Ref<Translation> resultText;
  Ref<Button> refresh;

  void ShowPage(bool showsRequests);
  void SendRequest();
  // Loads the friends and requests again, at most every ten seconds.
  void ManualRefresh();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);

 private:
  // Shows the friends only when their last messages have been loaded, since the list is sorted by these messages: so
  // the friends don't change their places later.
  Routine WaitForMessages(Reload how);
  void Fill(Reload how = Reload::InPlace);
  void ShowResult(const Words& words, Color color = {});

  std::string asked_;  // the player id to which a friend request is being sent
  bool isWaiting_ = false;
  bool isFull_ = false;  // whether the player can't send any more friend requests
  // Whether the player couldn't send more friend requests at some time since the page was opened.
  bool wasFull_ = false;
};

}  // namespace veloria
