#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <unordered_map>

#include "base/OutsideWork.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class PictureFolder;
class Worker;

// Pictures from web addresses. Each is downloaded once for all callers that ask for it, and then kept in memory and on
// the disk, up to a limit. Files are read and decoded on another thread. The object with this component stays when
// scenes change.
class RemotePictures : public Component {
 public:
  struct Asker {
    // Tells whether the picture is still needed. If it isn't, the picture isn't downloaded, and neither `onDone` nor
    // `onError` is called.
    std::function<bool()> isWanted;
    std::function<void(const Picture&)> onDone;
    std::function<void(const std::string& message)> onError;
  };

  // Returns the only object of this class, which is created when it is first needed.
  static RemotePictures& Ensure();

  // The picture from this address, if it is in memory. Otherwise an empty one.
  Picture Find(const std::string& address);
  // Loads a picture, and then calls one of the given functions in a later frame. The latest requests are served first,
  // because they are for what the player is looking at.
  void Ask(const std::string& address, std::chrono::milliseconds timeout, Asker asker);
  // Removes all pictures from memory. Downloads that have begun still arrive.
  void Forget();
  // Removes all pictures from memory, so that they are downloaded again. From then on, the files on the disk are used
  // only if the server can't be reached.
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
  // Looks for the picture's file on the disk first, and then asks the server. If the server can't be reached, an
  // outdated file is used.
  void Begin(const std::string& address);
  void Download(const std::string& address);
  void Receive(const std::string& address, std::string bytes);
  void UseOldFile(const std::string& address, const std::string& message);
  // Passes the result of a download to all who have asked for the picture. If the picture is empty, the download has
  // failed, and `message` says why.
  void Finish(const std::string& address, const Picture& picture, const std::string& message);
  void Keep(const std::string& address, const Picture& picture);

  std::unordered_map<std::string, Kept> kept_;
  std::size_t keptSize_ = 0;
  std::uint64_t uses_ = 0;
  std::map<std::string, Fetch> fetches_;
  std::vector<std::string> waiting_;  // addresses of pictures whose download hasn't begun, the latest one last
  int running_ = 0;
  std::unique_ptr<PictureFolder> folder_;  // the downloaded pictures on the disk; only used on the worker's thread
  std::unique_ptr<Worker> worker_;
};

}  // namespace veloria
