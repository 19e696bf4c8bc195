#include "services/plugins/AndroidServices.h"

#include "engine/platform/Application.h"
#include "player/PlayerData.h"
#include "services/backend/VelorServices.h"

namespace veloria {

namespace {

// The address of a page in the store; empty if there is none. `page` is "VotePage", "Product" or "Developrt", spelled
// as in the settings.
std::string AddressOf(const std::string& page) {
  using enum VelorServicesSetting::PurchaseType;
  const VelorServicesSetting& setting = VelorServices::Setting();
  const char* market = setting.purchaseType == myket        ? "myket"
                       : setting.purchaseType == cafebazaar ? "bazaar"
                       : setting.purchaseType == appStore   ? "AppStore"
                       : setting.purchaseType == velorPay   ? "google"
                                                            : nullptr;
  return market ? setting.Get<std::string>(market + page + "Uri") : "";
}

void Open(const std::string& page, bool needsPackage) {
  const std::string address = AddressOf(page);
  // Addresses in the App Store already contain the game's number, so the id of the app isn't added to them.
  if (VelorServices::Setting().purchaseType == VelorServicesSetting::PurchaseType::appStore) needsPackage = false;
  if (!address.empty()) Application::OpenAddress(address + (needsPackage ? Application::PackageId() : ""));
}

}  // namespace

bool AndroidServices::HasVotePage() { return !AddressOf("VotePage").empty(); }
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
