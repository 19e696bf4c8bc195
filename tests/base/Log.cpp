/*
 * Compares what the listener hears with what the terminal gets. A repeated warning reaches the
 * terminal once but the listener each time, and a flood of seldom lines is limited without keeping
 * a lasting fault from being heard.
 */
#include "base/Log.h"

#include <gmock/gmock.h>

#include "base/LastingFault.h"
#include "base/SeldomLog.h"

namespace veloria::log {
namespace {

TEST(Log, TheTerminalHearsOfALastingFaultOnce) {
  int heard = 0;
  SetListener([&](Level, std::string_view) { ++heard; });
  testing::internal::CaptureStderr();
  for (int i = 0; i < 3; ++i) {
    Warning("The cellar is full");
    Info("One more jar");
  }
  const std::string terminal = testing::internal::GetCapturedStderr();
  // The listener refers to locals of the test, so it is taken away before they end.
  SetListener({});
  EXPECT_EQ(heard, 6);
  EXPECT_THAT(terminal,
              testing::MatchesRegex(".* The cellar is full\n.* One more jar\n.* One more jar\n.* One more jar\n"));
}

TEST(Log, WhatStrangersCauseSilencesNoFaultOfTheProgram) {
  int lines = 0, faults = 0;
  SetListener([&](Level, std::string_view line) { ++(line == "The disk is full" ? faults : lines); });
  for (int i = 0; i < 5000; ++i) WriteSeldom(Level::Info, "A stranger shouts");
  WriteLastingFault(Level::Info, "The disk is full");
  SetListener({});
  EXPECT_LE(lines, 1201) << "also when a minute ends meanwhile";
  EXPECT_EQ(faults, 1);
}

}  // namespace
}  // namespace veloria::log
