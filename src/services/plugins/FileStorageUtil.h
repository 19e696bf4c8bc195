#pragma once

#include "services/plugins/FileStorage.h"

namespace veloria {

// The door to the storage of voices: what is said in chats, and what was reported at tables.
class FileStorageUtil {
 public:
  using OnError = RevavIzodaroFileStorage::OnError;
  using OnInfo = RevavIzodaroFileStorage::OnInfo;

  static inline bool FileStorageInitialized = false;

  // Registers the player when that wasn't done yet; then calls one of the two.
  static void InitFileStorage(std::function<void()> onDone, std::function<void()> onError);
  static void SendVoiceMessage(const std::string& voice, const RevavIzodaroFileStorage::Properties& properties,
                               OnInfo onDone, OnError onError);
  static void SendVoiceReport(const std::string& voice, OnInfo onDone, OnError onError);
  // `progress` runs from 0 to 1; then comes the file as it was sent.
  static void DownloadVoiceMessage(const std::string& objectId, const std::string& bucketId,
                                   std::function<void(float)> progress, std::function<void(const std::string&)> onDone,
                                   OnError onError);
};

}  // namespace veloria
