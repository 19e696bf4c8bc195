#include "services/packs/AssetBundleStorageHelper.h"

#include <filesystem>

#include "base/DateTime.h"
#include "base/Error.h"
#include "base/FindBy.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/FrameLoop.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "net/http/Outages.h"
#include "services/http/HttpUtil.h"
#include "services/packs/AssetBundleManager.h"
#include "services/packs/PackCache.h"
#include "services/packs/PackLoad.h"
#include "services/packs/SizeText.h"

namespace veloria {

namespace {

constexpr http::Duration connectTimeout{10'000};
constexpr http::Duration stallTimeout{30'000};
constexpr const char* wholeKey = "whole_packs";  // the key under which the device stores the list of content packs
// The key under which the device stores the name of the content pack whose picture is shown at the start.
constexpr const char* splashKey = "splash_dlc";

// Reads the list of content packs from the app configuration. The result is a list with one record, or an empty list if
// the configuration has no such record.
Json ReadRecord() {
  const Json configuration = Json::Parse(Preferences::GetString("appConfig", "{}"));
  // A device that has never had a network has no app configuration yet, and so no list of content packs.
  if (!configuration.Has("game_data")) return Json::List();
  for (const Json& record : Json::Parse(configuration["game_data"].As<std::string>()).Entries()) {
    if (record.GetChecked("name", "") == "asset_bundles") return Json::List{record};
  }
  log::Error("asset_bundles Key Not Found In Events");
  return Json::List();
}

std::vector<Challenge::Step> StepsOf(const Json& record) {
  const std::vector<Challenge> read = Challenge::ReadList(record);
  return read.empty() ? std::vector<Challenge::Step>() : read.front().steps;
}

// Completes an address that is relative to the address of its pack. Packs use such addresses because they don't know on
// which server they will be.
std::string Resolve(const std::string& address, const std::string& pack) {
  const bool isWhole = address.empty() || address.find("://") != address.npos;
  return isWhole ? address : pack.substr(0, pack.rfind('/') + 1) + address;
}

// Writes a file. Gives false if the name isn't allowed or the disk refuses, and logs the reason.
bool Save(const std::function<std::string()>& path, const std::string& bytes) {
  return log::Guard("Saving a pack", [&] {
    const std::filesystem::path file = path();
    std::filesystem::create_directories(file.parent_path());
    WriteFile(file, bytes);
  });
}

bool IsHere(const Challenge::Step& step) {
  return IsPlainFileName(step.name) && std::filesystem::exists(AssetBundleConst::PackFile(step.name));
}

// Tells which part of all packs is done, when this part of the one with this number is.
float PartOf(std::size_t index, std::size_t count, float done) {
  return (static_cast<float>(index) + done) / static_cast<float>(count);
}

void Delete(const std::string& path) {
  std::error_code error;
  std::filesystem::remove(path, error);
  if (error) log::Error("Failed to delete AssetBundle, name: " + path + " - err: " + error.message());
}

}  // namespace

VELORIA_COMPONENT(AssetBundleStorageHelper)

void AssetBundleStorageHelper::Describe(Type& type) {
  VELORIA_OPTIONAL_FIELDS(AssetBundleStorageHelper, assetBundleVersions);
}

void AssetBundleStorageHelper::Awake() { World::Get().Keep(GetObject()); }

void AssetBundleStorageHelper::AssetConfig(std::function<void()> onDone) {
  wasOffline_ = !Application::IsReachable();
  if (wasOffline_) {
    log::Write(http::FailureLevel(), "Not Connected, so ignore AssetConfig...");
    opened = {};
    onDone();
    return;
  }
  late_.Stop();
  StartRoutine([this, onDone = std::move(onDone)]() -> Routine {
    const auto pass = std::make_shared<Pass>();
    co_await Configure(pass);
    onDone();
    late_ = StartRoutine(OpenLate(pass));
  });
}

struct AssetBundleStorageHelper::Pass {
  Json record;                // the list of content packs from the app configuration
  std::vector<Step> missing;  // the content packs that weren't on this device at the start, and must be downloaded
  std::vector<Step> present;  // the content packs that are on this device
  std::size_t opened = 0;     // how many of the content packs in `present` were already opened
  RoutineHandle downloads;
  bool isAwaited = true;  // whether the start-up screen is still waiting for the content packs

  // Whether all content packs are on this device. If so, stores their list, which `Former` reads at later starts.
  bool KeepWhole() const {
    if (!std::ranges::all_of(missing, IsHere)) return false;
    Preferences::SetString(wholeKey, record.Write());
    return true;
  }

  // The content packs of earlier starts that are no longer in the configuration, but are still on this device. They are
  // used until all new packs have been downloaded.
  std::vector<Step> Former() const {
    std::vector<Step> former;
    log::Guard("Former packs", [&] { former = StepsOf(Json::Parse(Preferences::GetString(wholeKey, "[]"))); });
    if (former.empty()) {
      // Older versions of the game have stored only the name of the last pack. Its other values are taken from the
      // first missing pack.
      former.push_back(missing.front());
      former.front().name = Preferences::GetString(splashKey);
    }
    const std::vector<Step> steps = StepsOf(record);
    std::erase_if(former, [&](const Step& step) { return FindBy(steps, &Step::name, step.name) || !IsHere(step); });
    return former;
  }
};

// Downloads all missing content packs one after another, and then opens all packs, the older ones first. If the
// downloads take too long, the game starts without them and opens them later.
Routine AssetBundleStorageHelper::Configure(std::shared_ptr<Pass> pass) {
  constexpr float longestWait = 2;
  AssetBundlePack::Shared().Reset();
  std::vector<Step> steps;
  log::Guard("List of packs", [&] {
    pass->record = ReadRecord();
    steps = StepsOf(pass->record);
    if (steps.empty() && !pass->record.Entries().empty()) log::Warning("There are no asset-bundle data to load");
  });
  for (const Step& step : steps) {
    const bool isBuiltIn =
        std::find(assetBundleVersions.begin(), assetBundleVersions.end(), step.name) != assetBundleVersions.end();
    if (isBuiltIn) continue;
    log::Guard("Content pack", [&] {
      if (std::filesystem::exists(AssetBundleConst::PackFile(step.name))) {
        pass->present.push_back(step);
      } else if (!step.Text("android_url").empty()) {
        pass->missing.push_back(step);
      }
    });
  }
  if (!pass->missing.empty()) {
    progressed.Invoke({.title = {.fa = "در حال دانلود", .en = "Downloading"}});
    pass->downloads = StartRoutine(Download(pass));
    if (!IsWindowHidden()) co_await SecondsOr(longestWait, [pass] { return !pass->downloads.IsRunning(); });
  }
  pass->isAwaited = false;
  std::vector<Step> present = pass->present;
  pass->opened = present.size();
  if (!pass->KeepWhole()) {
    const std::vector<Step> former = pass->Former();
    present.insert(present.begin(), former.begin(), former.end());
  }
  if (!present.empty()) progressed.Invoke({.title = {.fa = "در حال پردازش", .en = "Loading"}});
  for (std::size_t i = 0; i < present.size(); ++i) co_await Load(present[i], i, present.size());
  opened = {};
  if (!AssetBundlePack::Shared().splashScreen) Preferences::SetString(splashKey, "");
}

// Opens the content packs whose download was finished only after the start of the game, and adds their items to the
// catalogues.
Routine AssetBundleStorageHelper::OpenLate(std::shared_ptr<Pass> pass) {
  co_await pass->downloads;
  const std::size_t count = pass->present.size();
  if (pass->opened == count) co_return;
  for (std::size_t i = pass->opened; i < count; ++i) co_await Load(pass->present[i], i, count);
  pass->KeepWhole();
  if (AssetBundleManager::instance) AssetBundleManager::instance->TakeLatePacks();
}

Routine AssetBundleStorageHelper::Download(std::shared_ptr<Pass> pass) {
  // A player who doesn't see what the game waits for shall soon have something to see.
  if (IsWindowHidden()) {
    while (IsWindowHidden()) co_await NextFrame();
    co_await Seconds(1);
  }
  const std::size_t count = pass->missing.size();
  for (std::size_t i = 0; i < count; ++i) co_await Download(pass->missing[i], i, count, pass);
}

Routine AssetBundleStorageHelper::Download(Step step, std::size_t index, std::size_t count,
                                           std::shared_ptr<Pass> pass) {
  const Words title = {.fa = "در حال دانلود " + step.Text("name_fa"), .en = "Downloading " + step.Text("name_en")};
  const auto showProgress = [=](const HttpUtil::ProgressData& data) {
    if (!pass->isAwaited) return;
    progressed.Invoke(
        {.part = PartOf(index, count, data.Progress),
         .title = title,
         .sizes = {.fa = SizeText(data.CurrentDownloadedSize, true) + " از " + SizeText(data.MaxSize, true),
                   .en = SizeText(data.CurrentDownloadedSize, false) + " of " + SizeText(data.MaxSize, false)}});
  };
  const auto bytes = std::make_shared<std::optional<std::string>>();
  co_await HttpUtil::DownloadFile(
      step.Text("android_url"), connectTimeout, stallTimeout, showProgress,
      [bytes](const std::string& data) { *bytes = data; },
      [name = step.name](const std::string& message) {
        log::Write(http::FailureLevel(), "Asset With ID [" + name + "] Download Err: " + message);
      });
  if (!*bytes) co_return;
  log::Info("Asset With ID [" + step.name + "] Downloaded");
  if (Save([&] { return AssetBundleConst::PackFile(step.name); }, **bytes)) pass->present.push_back(step);
}

Routine AssetBundleStorageHelper::Load(Step step, std::size_t index, std::size_t count) {
  const std::string path = AssetBundleConst::PackFile(step.name);
  const Words title = {.fa = "در حال پردازش " + step.Text("name_fa"), .en = "Loading " + step.Text("name_en")};
  const auto load = opened.first == step.name ? opened.second : std::make_shared<PackLoad>(path);
  progressed.Invoke({.part = PartOf(index, count, 0), .title = title});
  co_await load;
  progressed.Invoke({.part = PartOf(index, count, 1), .title = title});
  // If the season of this pack has ended, the game doesn't use its theme, start-up picture and music any more. Items
  // that players own from it, such as avatars, stay.
  const auto end = DateTime::ParseUtc(step.Text("splash_end"), storedDatePattern);
  const bool isOver = end && *end <= DateTime::Now();
  try {
    for (AssetBundlePack& pack : load->Packs()) {
      if (isOver) {
        pack.themeModel = nullptr;
        pack.splashScreen = {};
        pack.mainGameMusic = {};
      }
      for (auto& sticker : pack.stickerPacks) sticker.baseUrl = Resolve(sticker.baseUrl, step.Text("android_url"));
      AssetBundlePack::Shared().Merge(pack);
      if (!pack.splashScreen) continue;
      Preferences::SetString(splashKey, step.name);
      Preferences::SetString("splash_dlc_end", step.Text("splash_end"));
    }
  } catch (const std::exception& error) {
    log::Error("Failed to load AssetBundle, name: " + step.name + ": " + error.what());
    Delete(path);
  }
}

Routine AssetBundleStorageHelper::DownloadStickerBundle(std::string baseUrl, int packId,
                                                        std::function<void(float)> inProgress, OnSticker onDone,
                                                        std::function<void(const std::string&)> onError) {
  const std::string name = "Sticker With PID [" + std::to_string(packId) + "]";
  const auto bytes = std::make_shared<std::string>();
  const auto problem = std::make_shared<std::string>();
  co_await HttpUtil::DownloadFile(
      baseUrl + "/android/" + std::to_string(packId), connectTimeout, stallTimeout,
      [inProgress](const HttpUtil::ProgressData& data) {
        if (inProgress) inProgress(data.Progress);
      },
      [bytes](const std::string& data) { *bytes = data; }, [problem](const std::string& text) { *problem = text; });
  if (problem->empty() && !Save([&] { return AssetBundleConst::StickerFile(packId); }, *bytes)) *problem = "Save Error";
  if (!problem->empty()) {
    // Logs a warning if the sticker pack can't be stored on the device. For a failed download `FailureLevel` chooses
    // the log level, because the log may already have told of an outage of the server.
    log::Write(*problem == "Save Error" ? log::Level::Warning : http::FailureLevel(),
               name + " Download Err: " + *problem);
    if (onError) onError(*problem);
    co_return;
  }
  log::Info(name + " Downloaded");
  co_await LoadStickerBundle(packId, std::move(onDone), [onError] {
    if (onError) onError("Load Error");
  });
}

Routine AssetBundleStorageHelper::LoadStickerBundle(int packId, OnSticker onDone, std::function<void()> onError) {
  const std::string path = AssetBundleConst::StickerFile(packId);
  const auto load = std::make_shared<PackLoad>(path);
  co_await load;
  std::vector<AssetBundlePack> packs;
  try {
    packs = load->Packs();
  } catch (const std::exception& error) {
    log::Error(std::string("Failed to load AssetBundle! ") + error.what());
    Delete(path);
  }
  bool hasSticker = false;
  for (const AssetBundlePack& pack : packs) {
    if (pack.stickerPacks.empty()) continue;
    hasSticker = true;
    // Takes the address of the sticker pack, and whether the player owns it, from the catalogue, because the pack's
    // file doesn't contain them.
    AssetBundlePack::StickerPack sticker = pack.stickerPacks.front();
    for (const AssetBundlePack::StickerPack& known : Catalogues::Get().stickerPacks) {
      if (known.id != sticker.id) continue;
      sticker.bought = known.bought;
      sticker.baseUrl = known.baseUrl;
    }
    if (onDone) onDone(sticker);
  }
  if (!hasSticker && onError) onError();
}

bool AssetBundleStorageHelper::IsStickerPackDownloaded(int packId) {
  return std::filesystem::exists(AssetBundleConst::StickerFile(packId));
}

}  // namespace veloria
