/*
 * Checks that the online connection closes by itself while the player is in the menu, and that
 * messages there last their full time.
 */
#include "rooms/OnlineUIHelper.h"

#include "engine/animation/Animation.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

class OnlineLink : public MainScene {};

TEST_F(OnlineLink, EndsSoonAfterThePlayerHasGoneToTheMenu) {
  RevavIzodaroRealTime& service = OnlineUIHelper::instance->GetOnline().core.service;
  // No server has to answer: the test looks at whether the connection object is kept.
  service.settings = {.appToken = "token", .serverAddress = "127.0.0.1", .serverPort = 1};
  service.Connect("me");
  Run(1);
  EXPECT_TRUE(service.Connection()) << "the player's last words may still be on their way";
  Run(5);
  EXPECT_FALSE(service.Connection());
}

TEST_F(OnlineLink, WhatIsToldThereStaysItsWholeTime) {
  for (const char* news : {"first", "second"}) {
    OnlineUIHelper::instance->ShowPopup({.fa = news, .en = news});
    // The second check comes four seconds after the first message, whose timer must not close the
    // second.
    Run(2);
    EXPECT_TRUE(Ui().errorPanel->GetObject().IsShown()) << news;
  }
}

}  // namespace
}  // namespace veloria
