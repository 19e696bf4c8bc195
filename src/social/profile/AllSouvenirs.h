#pragma once

#include "social/profile/ProfileSouvenirs.h"

namespace veloria {

class PageTurner;
class Translation;

// Four of a player's souvenirs, which are shown together as one page.
class ProfileAllSouvenirsCellView : public Component {
 public:
  std::vector<Ref<SouvenirItemHelper>> souvenirItems;

  void SetData(const std::vector<SouvenirClientData>& souvenirs);
  static void Describe(Type& type);
};

class ProfileAllSouvenirsController
    : public RowList<SouvenirClientData, ProfileAllSouvenirsCellView, &SouvenirClientData::id> {};

// The window with all souvenirs of a player; they are loaded page by page.
class AllSouvenirs : public Component {
 public:
  Ref<ProfileAllSouvenirsController> allSouvenirsController;
  Ref<PageTurner> pages;
  Ref<Translation> collection;  // tells how many kinds of souvenirs the player has, and when they get the next one

  static void Open(const std::string& playerId);

  void Awake() override;
  static void Describe(Type& type);

 private:
  void AskForPage();
  void Receive(const std::string& reply, bool isFirst);
  void ShowCollection(int kinds);

  std::string playerId_;
  int requestPageNumber_ = 0;
  bool isGetSouvenirsRequestRunning_ = false;
  bool isSouvenirDataEnded_ = false;
};

}  // namespace veloria
