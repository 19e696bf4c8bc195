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

// What a test wants the next requests of one path to meet: a delay before the answer, an answer of its own, or the
// services' answer with other words in it.
struct TestAnswer {
  std::string path;  // the whole path, "/api/profile/"
  std::optional<int> status;
  std::string body;
  std::map<std::string, std::string> changes;  // by what stands there
  std::chrono::milliseconds delay{0};
  int times = 1;
};

// Lets tests spoil chosen answers.
class TestAnswers {
 public:
  void Add(TestAnswer answer);
  // The same over HTTP: a record of "path" and any of "status", "body", "changes", "delay_ms" and "times".
  HttpResponse Plan(const HttpRequest& request);
  // Takes the answer planned for a path, if there is one.
  std::optional<TestAnswer> Take(const std::string& path);

  // Waits, but not beyond the end of the services.
  void Wait(std::chrono::milliseconds delay);
  void End();

 private:
  std::mutex mutex_;
  std::condition_variable ending_;
  bool ended_ = false;
  std::vector<TestAnswer> answers_;
};

}  // namespace veloria::server
