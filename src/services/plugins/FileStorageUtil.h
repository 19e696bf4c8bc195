#pragma once

#include <functional>

#include "services/plugins/FileStorage.h"

namespace veloria {

// Stores and loads voices: voice messages in chats, and recordings that players have reported.
class FileStorageUtil {
 public:
  using OnError = RevavIzodaroFileStorage::OnError;
  using OnInfo = RevavIzodaroFileStorage::OnInfo;

  static inline bool FileStorageInitialized = false;

  // Registers the player with the file storage service if that hasn't happened yet. Then calls `onDone`, or `onError`
  // if the registration has failed.
  static void InitFileStorage(std::function<void()> onDone, std::function<void()> onError);
  static void SendVoiceMessage(const std::string& voice, const RevavIzodaroFileStorage::Properties& properties,
                               OnInfo onDone, OnError onError);
  static void SendVoiceReport(const std::string& voice, OnInfo onDone, OnError onError);
  // Downloads a voice message. `progress` gets numbers from 0 to 1, and `onDone` gets the recording as it was sent.
  static void DownloadVoiceMessage(const std::string& objectId, const std::string& bucketId,
                                   std::function<void(float)> progress, std::function<void(const std::string&)> onDone,
                                   OnError onError);
};

}  // namespace veloria
