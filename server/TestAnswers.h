#pragma once

#include <chrono>
#include <condition_variable>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "server/http/Message.h"

namespace veloria::server {

// How a test wants the next requests for one path to be answered: after a delay, with an answer of its own, or with the
// services' answer in which some words are changed.
struct TestAnswer {
  std::string path;  // the full path of the requests that get the test's answer, such as "/api/profile/"
  std::optional<int> status;
  std::string body;
  // Words that the test replaces in the server's real answer, each with its new word.
  std::map<std::string, std::string> changes;
  std::chrono::milliseconds delay{0};
  int times = 1;
};

// Lets tests decide how the services answer chosen requests.
class TestAnswers {
 public:
  void Add(TestAnswer answer);
  // Plans an answer over HTTP: the request is a record with "path" and any of "status", "body", "changes", "delay_ms"
  // and "times".
  HttpResponse Plan(const HttpRequest& request);
  // Takes the answer that was planned for a path, if there is one.
  std::optional<TestAnswer> Take(const std::string& path);

  // Waits for the planned delay of an answer, or until the services end.
  void Wait(std::chrono::milliseconds delay);
  void End();

 private:
  std::mutex mutex_;
  std::condition_variable ending_;
  bool ended_ = false;
  std::vector<TestAnswer> answers_;
};

}  // namespace veloria::server
