#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "ui/lists/ListController.h"

namespace veloria {

class Button;
class FriendsController;
class InputField;
class Toggle;
class Translation;

// The screen with the player's friends. It has one page for the friends and one for friend requests, and a field in
// which the player enters the id of somebody to whom they want to send a request.
class FriendsScreen : public Component {
 public:
  Ref<FriendsController> friendsController;
  Ref<FriendsController> friendRequestsController;
  Ref<Object> loading;  // the loading sign, shown until the friends' last messages have been loaded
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
  void Update() override;
  static void Describe(Type& type);

 private:
  // Shows the friends once the last message of each has been loaded, or after 1.5 seconds. The list is sorted by these
  // messages, so the friends would change their places otherwise.
  Routine WaitForMessages(Reload how);
  void Fill(Reload how = Reload::InPlace);
  void ShowResult(const Words& words, Color color = {});

  std::string asked_;  // the player id to which a friend request is being sent
  bool isWaiting_ = false;
  bool isFull_ = false;  // whether the player can't send any more friend requests
  // Whether the player has reached the highest number of friend requests at some time since they opened the page.
  bool wasFull_ = false;
};

}  // namespace veloria
