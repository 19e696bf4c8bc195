#pragma once

#include <chrono>
#include <unordered_map>

#include "base/OutsideWork.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class PictureFolder;
class Worker;

// Pictures that are named by an address: fetched once for all who ask, then kept in memory and on disk within limits.
// Reading and decoding happen beside the main thread. It sits on a kept object of its own.
class RemotePictures : public Component {
 public:
  struct Asker {
    std::function<bool()> isWanted;  // once false, nobody is called; a download that nobody wants doesn't begin
    std::function<void(const Picture&)> onDone;
    std::function<void(const std::string& message)> onError;
  };

  // The living one, or a new one.
  static RemotePictures& Ensure();

  // The picture, when it is in memory; else an empty one.
  Picture Find(const std::string& address);
  // Calls one of the callbacks in a later frame. The newest askers are served first: they are what the player looks at.
  void Ask(const std::string& address, std::chrono::milliseconds timeout, Asker asker);
  // Drops what is in memory; downloads under way still arrive.
  void Forget();
  // The same, and what lies on disk is only used where the server can't be reached.
  void FetchAnew();

  RemotePictures();
  ~RemotePictures() override;
  void Awake() override;
  void LateUpdate() override;
  void OnLowMemory() override { Forget(); }

 private:
  struct Fetch {
    std::vector<Asker> askers;
    std::chrono::milliseconds timeout{};
    OutsideWork awaited;
  };
  struct Kept {
    Picture picture;
    std::size_t size = 0;
    std::uint64_t usedAt = 0;
  };
  // Looks on disk first, then asks the server; an old file on disk still serves when the server can't be reached.
  void Begin(const std::string& address);
  void Download(const std::string& address);
  void Receive(const std::string& address, std::string bytes);
  void UseOldFile(const std::string& address, const std::string& message);
  // An empty picture: it failed, and the message says why.
  void Finish(const std::string& address, const Picture& picture, const std::string& message);
  void Keep(const std::string& address, const Picture& picture);

  std::unordered_map<std::string, Kept> kept_;
  std::size_t keptSize_ = 0;
  std::uint64_t uses_ = 0;
  std::map<std::string, Fetch> fetches_;
  std::vector<std::string> waiting_;  // addresses whose fetch has yet to begin, the newest last
  int running_ = 0;
  std::unique_ptr<PictureFolder> folder_;  // for the worker alone
  std::unique_ptr<Worker> worker_;
};

}  // namespace veloria
