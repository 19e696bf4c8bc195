#pragma once

#include <functional>
#include <map>
#include <string>

#include "base/DateTime.h"
#include "base/Error.h"
#include "engine/draw/Picture.h"
#include "engine/sound/SoundClip.h"
#include "models/packs/PackFile.h"
#include "services/plugins/Envelope.h"

namespace veloria {

struct RevavIzodaroFileStorageObjectInfo {
  std::string Id;        // the id of this record about a stored file
  std::string ObjectId;  // the id with which the stored file can be downloaded
  std::int64_t ObjectSize = 0;
  std::string ObjectBucket;
  std::string CreatorId;
  std::string ProductId;
  std::int64_t ObjectTtl = 0;  // how long the storage service keeps the file, in seconds
  std::map<std::string, std::string> Properties;
  std::string ExpiredAt;
  std::string CreatedAt;
};

// A temporary address from which a stored file can be downloaded.
struct RevavIzodaroFileStorageObjectFile {
  std::string Id;
  std::int64_t Size = 0;
  std::string BucketName;
  std::string CreatorId;
  std::string URL;
  std::int64_t Ttl = 0;  // how long the file's web address is valid, in seconds
};

using RevavIzodaroFileStorageError = EnvelopeError;

// Thrown if an argument of a request to the file storage is wrong. Then nothing is sent.
class RevavIzodaroFileStorageException : public Error {
 public:
  using Error::Error;
};

// Keeps players' files, such as voice messages, on the storage service. `Init` registers the device. All other requests
// need this registration.
class RevavIzodaroFileStorage {
 public:
  using Properties = std::map<std::string, std::string>;
  using OnError = std::function<void(const RevavIzodaroFileStorageError&)>;
  using OnProgress = std::function<void(int percent)>;
  using OnProblem = std::function<void(const std::string& message)>;
  using OnInfo = std::function<void(const RevavIzodaroFileStorageObjectInfo&)>;
  using OnFile = std::function<void(const RevavIzodaroFileStorageObjectFile&)>;
  using OnFound = std::function<void(const std::vector<RevavIzodaroFileStorageObjectInfo>&)>;

  static std::string serverUrl;  // the address of the storage service; must be set before `Init` is called

  static void Init(const std::string& clientId, int expiredAtInDay, std::function<void(const std::string&)> onDone,
                   OnError onError);
  // Stores an object on the service. It must be smaller than 2 MiB.
  static void CreateObject(const std::string& objectPayload, const std::string& bucketName,
                           const Properties& properties, int ttlInDay, OnInfo onDone, OnError onError);
  static void GetObjectInfo(const std::string& objectId, OnInfo onDone, OnError onError);
  static void GetObjectFile(const std::string& objectId, const std::string& bucketName, int ttlInSecond, OnFile onDone,
                            OnError onError);
  static void FindObjects(const std::string& bucketName, const Properties& properties, int skip, int limit,
                          OnFound onDone, OnError onError);
  // Downloads a stored file. `onProgress` gets 0 at the beginning and 100 at the end. If `onDone` throws, `onError` is
  // called, too.
  static void DownloadObjectFile(const RevavIzodaroFileStorageObjectFile& file, OnProgress onProgress,
                                 std::function<void(const std::string&)> onDone, OnProblem onError);
  // These functions download a stored file and open it as a picture, a sound or a content pack.
  static void DownloadTextureObjectFile(const RevavIzodaroFileStorageObjectFile& file, OnProgress onProgress,
                                        std::function<void(const Picture&)> onDone, OnProblem onError);
  static void DownloadAudioClipObjectFile(const RevavIzodaroFileStorageObjectFile& file, OnProgress onProgress,
                                          std::function<void(const Sound&)> onDone, OnProblem onError);
  static void DownloadAssetBundleObjectFile(const RevavIzodaroFileStorageObjectFile& file, OnProgress onProgress,
                                            std::function<void(const packs::PackFile&)> onDone, OnProblem onError);

  // The server's time from the latest answer of the storage service. Before its first answer this is the time of the
  // device.
  static DateTime GetLastServerTime();
  // Removes the registration of this device with the storage service.
  static void Dispose();

 private:
  // Downloads a file. If the connection fails, tries again.
  static void Download(const RevavIzodaroFileStorageObjectFile& file, int retries, OnProgress onProgress,
                       std::function<void(const std::string&)> onDone, OnProblem onError);
};

}  // namespace veloria
