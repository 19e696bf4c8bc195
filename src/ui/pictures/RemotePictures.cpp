/*
 * Gets each picture from the nearest place that has it: memory, a fresh file on the disk, the web,
 * and at last an outdated file. `Ask` only notes the wish; `LateUpdate` starts the work. Files are
 * read, decoded and written on the worker, while `fetches_`, `running_` and `kept_` are changed
 * outside its tasks. Each fetch that was begun must reach `Finish` once, which frees its slot and
 * answers all who asked.
 */
#include "ui/pictures/RemotePictures.h"

#include "base/Log.h"
#include "base/WebAddress.h"
#include "base/Worker.h"
#include "engine/World.h"
#include "engine/platform/Application.h"
#include "services/http/VelorHttpClient.h"
#include "ui/pictures/PictureFile.h"
#include "ui/pictures/PictureFolder.h"

namespace veloria {

namespace {

constexpr int mostAtOnce = 4;
constexpr std::size_t mostMemory = 64u << 20;
constexpr const char* unreadable = "cant Load Texture";

}  // namespace

RemotePictures::RemotePictures() = default;
RemotePictures::~RemotePictures() = default;

// Creates the object again if the earlier one no longer exists.
RemotePictures& RemotePictures::Ensure() {
  static Ref<RemotePictures> last;
  if (!last) {
    Object& object = Object::Create("RemotePictures");
    World::Get().Keep(object);
    last = object.Add<RemotePictures>();
  }
  return *last;
}

void RemotePictures::Awake() {
  folder_ = std::make_unique<PictureFolder>(Application::DataFolder() + "/pictures");
  worker_ = std::make_unique<Worker>(World::Get().queue);
}

Picture RemotePictures::Find(const std::string& address) {
  const auto known = kept_.find(address);
  if (known == kept_.end()) return {};
  // Counts as a use, so that `Keep` removes this picture later than others.
  known->second.usedAt = ++uses_;
  return known->second.picture;
}

// Several askers of one address share a single download, with the longest of their timeouts. An
// address that is already being fetched is neither new nor waiting, so it isn't queued a second
// time.
void RemotePictures::Ask(const std::string& address, std::chrono::milliseconds timeout, Asker asker) {
  const auto [fetch, isNew] = fetches_.try_emplace(address);
  fetch->second.askers.push_back(std::move(asker));
  fetch->second.timeout = std::max(fetch->second.timeout, timeout);
  // Moves the picture's address to the end of the waiting list. The next download is taken from that end.
  if (isNew || std::erase(waiting_, address) > 0) waiting_.push_back(address);
}

void RemotePictures::LateUpdate() {
  while (running_ < mostAtOnce && !waiting_.empty()) {
    const std::string address = std::move(waiting_.back());
    waiting_.pop_back();
    const auto fetch = fetches_.find(address);
    // Drops those who no longer want the picture, such as list rows that now show another one. If
    // nobody is left, nothing is downloaded.
    std::erase_if(fetch->second.askers, [](const Asker& asker) { return !asker.isWanted(); });
    if (fetch->second.askers.empty()) {
      fetches_.erase(fetch);
    } else {
      // Counts before `Begin`, because `Begin` may call `Finish` at once, which counts down.
      ++running_;
      Begin(address);
    }
  }
}

void RemotePictures::Begin(const std::string& address) {
  if (!IsWebAddress(address)) {
    Finish(address, {}, "Not an HTTP address: " + address);
    return;
  }
  worker_->Do([this, address] {
    Picture picture;
    // An outdated file is passed over here, but `UseOldFile` can still fall back on it if the
    // download fails.
    if (const auto file = folder_->Read(address); file && file->isFresh) {
      log::Guard("Pictures", [&] { picture = DecodeDownloaded(file->bytes, address); });
    }
    worker_->DoOnMainThread([this, address, picture] {
      if (picture) {
        Finish(address, picture, {});
      } else {
        Download(address);
      }
    });
  });
}

void RemotePictures::Download(const std::string& address) {
  // The entry exists until `Finish` removes it. A longer timeout that is asked for after this
  // point has no effect on this download.
  const auto timeout = fetches_.at(address).timeout;
  const bool hasBegun = VelorHttpClient::DownloadBytes(
      {.url = address,
       .connectTimeout = timeout,
       .stallTimeout = timeout,
       .requestClass = http::RequestClass::TextureDownload,
       .largestBody = largestPictureFile},
      {},
      [self = Ref(this), address](VelorHttpClient::DownloadResponse response) {
        if (self) self->Receive(address, std::move(response.data));
      },
      [self = Ref(this), address](const VelorHttpClient::Error& error) {
        const bool isLate = error.errorType == http::ErrorType::Timeout;
        if (self) self->UseOldFile(address, isLate ? "Timeout" : error.message);
      });
  // Without this call, the slot would stay taken and the askers would wait forever.
  if (!hasBegun) Finish(address, {}, "The game is ending");
}

void RemotePictures::Receive(const std::string& address, std::string bytes) {
  worker_->Do([this, address, bytes = std::move(bytes)] {
    Picture picture;
    std::string message = unreadable;
    try {
      picture = DecodeDownloaded(bytes, address);
    } catch (const std::exception& error) {
      log::Warning(address + ": " + error.what());
    }
    // Passes the picture on before it is written, so that it needn't wait for the disk. Bytes that
    // can't be decoded are never stored, and an older file remains.
    worker_->DoOnMainThread([this, address, picture, message] { Finish(address, picture, message); });
    if (picture) log::Guard("Pictures", [&] { folder_->Write(address, bytes); });
  });
}

void RemotePictures::UseOldFile(const std::string& address, const std::string& message) {
  worker_->Do([this, address, message] {
    Picture picture;
    // Accepts the file whatever its age. `message` reaches the askers only if there is no usable
    // file.
    if (const auto file = folder_->Read(address)) {
      log::Guard("Pictures", [&] { picture = DecodeDownloaded(file->bytes, address); });
    }
    worker_->DoOnMainThread([this, address, picture, message] { Finish(address, picture, message); });
  });
}

void RemotePictures::Finish(const std::string& address, const Picture& picture, const std::string& message) {
  --running_;
  // Keeps the picture before the askers are told, so that `Find` already knows it if one of them
  // looks for it again.
  if (picture) Keep(address, picture);
  // Removes the download from the list before its result is passed on, because a receiver may ask for the same picture
  // again.
  const auto fetch = fetches_.extract(address);
  for (const Asker& asker : fetch.mapped().askers) {
    log::Guard("Pictures", [&] {
      // Asks right before each answer, because an earlier receiver may have changed what this one
      // wants.
      if (!asker.isWanted()) return;
      if (picture) {
        asker.onDone(picture);
      } else {
        asker.onError(message);
      }
    });
  }
}

void RemotePictures::Keep(const std::string& address, const Picture& picture) {
  // Counts four bytes a pixel: 1440 x 1080 takes 6,220,800 bytes, so ten such pictures fit into
  // the 64 MiB.
  const auto size = static_cast<std::size_t>(picture.Size().x * picture.Size().y) * 4;
  Kept& kept = kept_[address];
  // If the new picture is smaller than the one it replaces, the unsigned difference wraps around,
  // and the addition wraps back to the right sum.
  keptSize_ += size - kept.size;
  kept = {picture, size, ++uses_};
  // The new picture has the highest `usedAt` and one picture is always left, so it is never
  // removed here itself.
  while (keptSize_ > mostMemory && kept_.size() > 1) {
    const auto oldest = std::min_element(
        kept_.begin(), kept_.end(), [](const auto& a, const auto& b) { return a.second.usedAt < b.second.usedAt; });
    keptSize_ -= oldest->second.size;
    kept_.erase(oldest);
  }
}

void RemotePictures::Forget() {
  kept_.clear();
  keptSize_ = 0;
}

void RemotePictures::FetchAnew() {
  Forget();
  // Runs on the worker, because the folder's other calls run there too. The files stay on the disk
  // as a fallback.
  worker_->Do([this] { folder_->Invalidate(); });
}

}  // namespace veloria
