#pragma once

#include <filesystem>

#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "games/online/room/OnlineRoomManager.h"
#include "models/json/Packing.h"
#include "tests/engine/Fixture.h"

namespace veloria {

// Replaces the game's screens in tests, and writes down every message that the player would see.
struct ScreenNotes : OnlineScreens {
  std::vector<std::string> lines;

  void ShowPopup(const Words& words) override { lines.push_back(words.en); }
  void ShowWaitPage(const Words& words) override { lines.push_back(words.en); }
  void CloseWaitPage(const Words& words, float) override { lines.push_back(words.en); }
  void ShowNotice(const Words& words) override { lines.push_back(words.en); }
  void ShowTimeOut() override { lines.push_back("time-out"); }
  void ShowReadyGame() override { lines.push_back("ready"); }
  void ShowSyncing(bool isSyncing) override { lines.push_back(isSyncing ? "syncing" : "synced"); }
  void OpenOnlinePanel() override { lines.push_back("lobby"); }
  void OnLeft(const Leaving& leaving) override {
    lines.push_back(std::string("left") + (leaving.becomesInactive ? " inactive" : "") +
                    (leaving.goesToMainMenu ? " to menu" : ""));
  }
  // Returns the messages that the player has seen since the last call.
  std::vector<std::string> Take() { return std::exchange(lines, {}); }
};

// Replaces the connection to the server in tests: writes down the calls that the game wants to send.
struct CallNotes : RoomCalls {
  using RoomCalls::RoomCalls;
  std::vector<std::pair<std::string, net::Value::List>> calls;

  bool Call(const std::string& function, const net::Value::List& arguments) override {
    calls.emplace_back(function, arguments);
    return true;
  }
  bool Has(const std::string& function) const {
    return std::ranges::any_of(calls, [&](const auto& call) { return call.first == function; });
  }
};

// A player with the online part of the game, but without a server. The tests decide how the room changes.
struct OnlinePlayer {
  explicit OnlinePlayer(std::string id) : id(std::move(id)) { core.currentGameModeData.emplace(); }

  const std::string id;
  RevavIzodaroRealTime service;
  ScreenNotes screens;
  OnlineCoreManager core{service, screens};
  CallNotes calls{service};
  OnlineRoomManager room{core, calls};
};

class OnlineTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    folder = testing::TempDir() + "online-" + NewRandomId();
    std::filesystem::create_directories(folder);
    Application::Start({.dataFolder = folder});
  }
  void TearDown() override {
    Preferences::Save();
    WorldTest::TearDown();
    std::filesystem::remove_all(folder);
  }

  std::string folder;
};

}  // namespace veloria
