#pragma once

#include <functional>
#include <map>
#include <string>

#include "base/DateTime.h"
#include "base/Error.h"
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
  // Fetches the bytes; `onProgress` hears whole percents, 0 first and 100 last.
  static void DownloadObjectFile(const RevavIzodaroFileStorageObjectFile& file, std::function<void(int)> onProgress,
                                 std::function<void(const std::string&)> onDone,
                                 std::function<void(const std::string&)> onError);

  // The service's clock at its last reply; the device's before that.
  static DateTime GetLastServerTime();
  // Forgets the registration.
  static void Dispose();
};

}  // namespace veloria
