#include "services/plugins/AndroidServices.h"

#include "engine/platform/Application.h"
#include "player/PlayerData.h"
#include "services/backend/VelorServices.h"

namespace veloria {

namespace {

// Opens a page in the store. `page` is "VotePage", "Product" or "Developrt", spelled as in the settings.
void Open(const std::string& page, bool needsPackage) {
  using enum VelorServicesSetting::PurchaseType;
  const VelorServicesSetting& setting = VelorServices::Setting();
  const char* market = setting.purchaseType == myket        ? "myket"
                       : setting.purchaseType == cafebazaar ? "bazaar"
                       : setting.purchaseType == appStore   ? "AppStore"
                       : setting.purchaseType == velorPay   ? "google"
                                                            : nullptr;
  if (!market) return;
  const std::string address = setting.Get<std::string>(market + page + "Uri");
  // Addresses in the App Store already contain the game's number, so the id of the app isn't added to them.
  if (setting.purchaseType == appStore) needsPackage = false;
  if (!address.empty()) Application::OpenAddress(address + (needsPackage ? Application::PackageId() : ""));
}

}  // namespace

void AndroidServices::OpenVotePage() { Open("VotePage", true); }
void AndroidServices::RateUs() {
  OpenVotePage();
  PlayerData::Save("rateus", 1);
}
void AndroidServices::OpenProductPage() { Open("Product", true); }
void AndroidServices::OpenDeveloperPage() {
  Open("Developrt", VelorServices::Setting().purchaseType == VelorServicesSetting::PurchaseType::myket);
}

void AndroidServices::Share(const std::string& message) {
  Application::Share(message.empty() ? VelorServices::Setting().Get<std::string>("shareMessage") : message);
}

}  // namespace veloria
