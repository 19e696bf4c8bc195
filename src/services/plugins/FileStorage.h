#pragma once

#include <functional>
#include <map>
#include <string>

#include "base/DateTime.h"
#include "base/Error.h"
#include "engine/draw/Picture.h"
#include "engine/sound/SoundClip.h"
#include "packs/PackFile.h"
#include "services/plugins/Envelope.h"

namespace veloria {

struct RevavIzodaroFileStorageObjectInfo {
  std::string Id;        // of this record
  std::string ObjectId;  // by which the object is read
  std::int64_t ObjectSize = 0;
  std::string ObjectBucket;
  std::string CreatorId;
  std::string ProductId;
  std::int64_t ObjectTtl = 0;  // seconds
  std::map<std::string, std::string> Properties;
  std::string ExpiredAt;
  std::string CreatedAt;
};

// An address from which an object can be fetched for a while.
struct RevavIzodaroFileStorageObjectFile {
  std::string Id;
  std::int64_t Size = 0;
  std::string BucketName;
  std::string CreatorId;
  std::string URL;
  std::int64_t Ttl = 0;  // seconds
};

using RevavIzodaroFileStorageError = EnvelopeError;

// An argument that no request is sent for.
class RevavIzodaroFileStorageException : public Error {
 public:
  using Error::Error;
};

// Keeps files of the players, such as voice messages, on the storage service. `Init` registers the device; the other
// requests need that.
class RevavIzodaroFileStorage {
 public:
  using Properties = std::map<std::string, std::string>;
  using OnError = std::function<void(const RevavIzodaroFileStorageError&)>;
  using OnProgress = std::function<void(int percent)>;
  using OnProblem = std::function<void(const std::string& message)>;
  using OnInfo = std::function<void(const RevavIzodaroFileStorageObjectInfo&)>;
  using OnFile = std::function<void(const RevavIzodaroFileStorageObjectFile&)>;
  using OnFound = std::function<void(const std::vector<RevavIzodaroFileStorageObjectInfo>&)>;

  static std::string serverUrl;  // set it before `Init`

  static void Init(const std::string& clientId, int expiredAtInDay, std::function<void(const std::string&)> onDone,
                   OnError onError);
  // Less than 2 MiB.
  static void CreateObject(const std::string& objectPayload, const std::string& bucketName,
                           const Properties& properties, int ttlInDay, OnInfo onDone, OnError onError);
  static void GetObjectInfo(const std::string& objectId, OnInfo onDone, OnError onError);
  static void GetObjectFile(const std::string& objectId, const std::string& bucketName, int ttlInSecond, OnFile onDone,
                            OnError onError);
  static void FindObjects(const std::string& bucketName, const Properties& properties, int skip, int limit,
                          OnFound onDone, OnError onError);
  // Fetches the bytes; `onProgress` hears 0 first and 100 last, `onError` also what `onDone` throws over them.
  static void DownloadObjectFile(const RevavIzodaroFileStorageObjectFile& file, OnProgress onProgress,
                                 std::function<void(const std::string&)> onDone, OnProblem onError);
  // The same for files of a known kind.
  static void DownloadTextureObjectFile(const RevavIzodaroFileStorageObjectFile& file, OnProgress onProgress,
                                        std::function<void(const Picture&)> onDone, OnProblem onError);
  static void DownloadAudioClipObjectFile(const RevavIzodaroFileStorageObjectFile& file, OnProgress onProgress,
                                          std::function<void(const Sound&)> onDone, OnProblem onError);
  static void DownloadAssetBundleObjectFile(const RevavIzodaroFileStorageObjectFile& file, OnProgress onProgress,
                                            std::function<void(const packs::PackFile&)> onDone, OnProblem onError);

  // The service's clock at its last reply; the device's before that.
  static DateTime GetLastServerTime();
  // Forgets the registration.
  static void Dispose();

 private:
  // One try; failed connections are tried again.
  static void Download(const RevavIzodaroFileStorageObjectFile& file, int retries, OnProgress onProgress,
                       std::function<void(const std::string&)> onDone, OnProblem onError);
};

}  // namespace veloria
