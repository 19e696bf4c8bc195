#pragma once

#include "engine/Component.h"

namespace veloria {

class Arrangement;
class Button;
class Image;
class Text;

// One row in the list of bids on the auction's page.
class AuctionClient : public Component {
 public:
  Ref<Text> place;
  Ref<Text> c_Name;
  Ref<Text> c_Bid;
  Ref<Object> first;
  Ref<Object> own;

  void init(int number, const std::string& name, int bid, bool isOwn);
  static void Describe(Type& type);
};

// The auction's page: the avatar for sale, the bids, and the amount of the player's own next bid.
class AuctionPanel : public Component {
 public:
  Ref<Image> avatar;
  Ref<Text> lastBid;
  Ref<Text> yourBid;
  Ref<Text> timer;
  Ref<Arrangement> arrangement;  // arranges the auction's page differently before and after the first bid
  Ref<Button> refreshList;
  Ref<Object> grid;

  static void Open();
  void ManualRefreshList();
  void Awake() override;
  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void Show();
  void ShowBids();
  Routine LeaveStage();

  std::pair<int, int> shown_{-1, -1};  // the id of the avatar for sale and its highest bid, as the page now shows them
  double refreshRestsUntil_ = 0;
};

// The button that leads to the auction, shown while an auction runs.
class AuctionSign : public Component {
 public:
  Ref<Object> mainIcon;
  Ref<Image> avatarIcon;

  void Open() { AuctionPanel::Open(); }
  void Awake() override;
  static void Describe(Type& type);

 private:
  void Show();
};

}  // namespace veloria
