#include "services/plugins/FileStorageUtil.h"

#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "player/OwnId.h"

namespace veloria {

namespace {

using Storage = RevavIzodaroFileStorage;

bool IsReady() {
  if (!FileStorageUtil::FileStorageInitialized) log::Error("FileStorage not initialized");
  return FileStorageUtil::FileStorageInitialized;
}

}  // namespace

void FileStorageUtil::InitFileStorage(std::function<void()> onDone, std::function<void()> onError) {
  if (FileStorageInitialized) return onDone();
  constexpr int days = 365;
  Storage::serverUrl = Preferences::GetString("VNFS_URL");
  const auto finish = [onDone](const std::string&) {
    FileStorageInitialized = true;
    onDone();
  };
  const auto fail = [onError](const RevavIzodaroFileStorageError&) { onError(); };
  if (!log::Guard("InitFileStorage", [&] { Storage::Init(OwnId(), days, finish, fail); })) {
    onError();
  }
}

void FileStorageUtil::SendVoiceMessage(const std::string& voice, const Storage::Properties& properties, OnInfo onDone,
                                       OnError onError) {
  constexpr int days = 30;
  if (IsReady()) {
    Storage::CreateObject(voice, "voice-messages", properties, days, std::move(onDone), std::move(onError));
  }
}

void FileStorageUtil::SendVoiceReport(const std::string& voice, OnInfo onDone, OnError onError) {
  constexpr int days = 24;
  if (IsReady()) Storage::CreateObject(voice, "voice-objects", {}, days, std::move(onDone), std::move(onError));
}

void FileStorageUtil::DownloadVoiceMessage(const std::string& objectId, const std::string& bucketId,
                                           std::function<void(float)> progress,
                                           std::function<void(const std::string&)> onDone, OnError onError) {
  constexpr int seconds = 60;
  if (!IsReady()) return;
  const auto fetch = [=](const RevavIzodaroFileStorageObjectFile& file) {
    Storage::DownloadObjectFile(
        file, [progress](int percent) { progress(static_cast<float>(percent) / 100); }, onDone,
        [onError](const std::string& problem) { onError({.Message = problem}); });
  };
  Storage::GetObjectFile(objectId, bucketId, seconds, fetch, onError);
}

}  // namespace veloria
