/*
 * Simulates ad networks with made-up adverts for pages of the game. `MakeProvider` connects each
 * of the game's adapters to a simulated network, and those networks come back to the one host to
 * load and play. `FaultOf` decides for each request how it goes wrong, and `Tell` delivers the
 * events in later frames, as a real network would answer late. Films and banners take their
 * adverts from the same rotation, `next_`, and `playing_` keeps a second film from starting over
 * the first.
 */
#include "ads/local/LocalAdHost.h"

#include <sstream>

#include "ads/SpecialOfferAds.h"
#include "ads/VideoAdHelper.h"
#include "ads/local/AdFilm.h"
#include "ads/local/LocalAdivery.h"
#include "ads/local/LocalAdmob.h"
#include "ads/local/LocalTapsell.h"
#include "ads/local/LocalVantorAds.h"
#include "ads/plugin/providers/AdiveryProvider.h"
#include "ads/plugin/providers/GoogleAdmobProvider.h"
#include "ads/plugin/providers/TapsellProvider.h"
#include "ads/plugin/providers/VantorAdsProvider.h"
#include "engine/draw/Image.h"
#include "engine/platform/Application.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Button.h"
#include "engine/ui/Translation.h"
#include "player/PresentGame.h"
#include "player/economy/Economy.h"
#include "services/settings/Configuration.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(LocalAdHost)

namespace {

constexpr char campaignFile[] = "settings/AdCampaigns.json";
constexpr float loadSeconds = 0.4f;
// After how many seconds a "late" simulated advert arrives; the game has stopped waiting for it by then.
constexpr float lateSeconds = 9;

}  // namespace

// --- Campaigns ---

const std::vector<AdCampaign>& AdCampaign::All() {
  // Read once, at the first use, and never changed afterwards. References to campaigns therefore
  // stay valid, which the tap on a banner relies on.
  static const std::vector<AdCampaign> all = [] {
    std::vector<AdCampaign> campaigns;
    const Json file = ReadAsset(campaignFile);
    for (const Json& campaign : file["campaigns"].Entries()) {
      // The values must follow the order of the fields in `AdCampaign`, since they are assigned by
      // position.
      campaigns.push_back(
          {ReadWords(campaign["advertiser"]), ReadWords(campaign["title"]), ReadWords(campaign["description"]),
           ReadWords(campaign["button"]), campaign.GetChecked("icon", ""), campaign.GetChecked("picture", ""),
           campaign.GetChecked("film", ""), campaign.GetChecked("opens", ""), campaign.GetChecked("page", ""),
           campaign.GetChecked("level", 1), campaign.GetChecked("isForChallenge", false)});
    }
    return campaigns;
  }();
  return all;
}

bool AdCampaign::IsOfUse() const {
  if (isForChallenge && !Configuration::IsChallengeRunning()) return false;
  const Object* const place = UIManager::instance->GetObject().Find("pages/" + page);
  // A page that isn't found counts as not open, so its campaign can still be chosen.
  return Economy::Level() >= level && !(place && place->IsShown());
}

const AdCampaign& LocalAdHost::NextCampaign() {
  const std::vector<AdCampaign>& all = AdCampaign::All();
  const auto next = [&]() -> const AdCampaign& { return all[next_++ % all.size()]; };
  // Checks all campaigns but one, and takes the last one unchecked, so that there is always an
  // advert. With three campaigns and `next_` at 4, it checks the entries 1 and 2 and then falls
  // back to 0. The list must not be empty, because its size is the divisor.
  for (std::size_t i = 1; i < all.size(); ++i) {
    if (const AdCampaign& campaign = next(); campaign.IsOfUse()) return campaign;
  }
  return next();
}

void LocalAdHost::Open(const AdCampaign& campaign) {
  if (campaign.opens.empty()) return;
  UIManager& ui = *UIManager::instance;
  // Closes the menu's windows that show adverts, because they would cover the page to which the advert leads.
  ui.ClosePanel(ui.exitPanel);
  ui.ClosePanel(*VideoAdHelper::instance->specialOfferAdsPanel->GetObject().Parent());
  // An offline game pauses while the player looks at the page to which the advert has led.
  if (!PresentGame::IsOnline()) ui.AllowOnePage();
  const FieldContext context{.owner = &GetObject(), .fieldName = "opens", .place = campaignFile};
  for (const BoundCall& call : ReadBoundCalls(context, campaign.opens)) call.Run({});
}

// --- The networks ---

struct LocalAdHost::Networks {
  // All the networks share one host, and with it the campaign rotation and the limit of one film
  // at a time.
  explicit Networks(LocalAdHost& host) : tapsell(host), admob(host), adivery(host), vantorAds(host) {}
  LocalTapsell tapsell;
  LocalAdmob admob;
  LocalAdivery adivery;
  LocalVantorAds vantorAds;
};

LocalAdHost::LocalAdHost() : networks_(std::make_unique<Networks>(*this)) {}
// Defined here, where `Networks` is complete, because the `unique_ptr` needs the whole type to
// delete it.
LocalAdHost::~LocalAdHost() = default;

// Needs `instance` to be set. Returns null for a network that isn't simulated.
std::unique_ptr<IAdServiceProvider> LocalAdHost::MakeProvider(VelorAds& ads, const AdService& service) {
  Networks& networks = *instance->networks_;
  switch (service.providerType) {
    case AdProviderType::TapsellMediation:
      return std::make_unique<TapsellProvider>(ads, service, networks.tapsell);
    case AdProviderType::GoogleAdmob:
      return std::make_unique<GoogleAdmobProvider>(ads, service, networks.admob);
    case AdProviderType::Adivery:
      return std::make_unique<AdiveryProvider>(ads, service, networks.adivery);
    case AdProviderType::VantorAds:
      return std::make_unique<VantorAdsProvider>(ads, service, networks.vantorAds);
    default:
      return nullptr;
  }
}

LocalAdHost::Fault LocalAdHost::FaultOf(AdProviderType network, const std::string& zone) {
  // The order must match the enum `Fault`, because the index of a name is cast to it.
  constexpr std::array names = {"none", "no-fill", "late", "show-error", "never-ready", "twice", "instant"};
  const std::string whole = NameOf(network);
  std::istringstream entries(Preferences::GetString("local_ads"));
  // The first entry that fits wins, so a special choice must stand before a general one:
  // "GoogleAdmob:none late" spares that network, but "late GoogleAdmob:none" doesn't. Entries with
  // an unknown fault are skipped. "Adivery/adivery-spin:twice" is split at the colon into the
  // place and the name with index 5, `Twice`.
  for (std::string entry; entries >> entry;) {
    const std::size_t colon = entry.find(':');
    const std::string place = colon == std::string::npos ? "" : entry.substr(0, colon);
    const auto fault = std::ranges::find(names, colon == std::string::npos ? entry : entry.substr(colon + 1));
    if (fault == names.end()) continue;
    if (place.empty() || place == whole || place == whole + "/" + zone) {
      return static_cast<Fault>(fault - names.begin());
    }
  }
  static const Json empty = ReadAsset(campaignFile)["empty"];
  return std::ranges::find(empty.Entries(), Json(zone)) == empty.Entries().end() ? Fault::None : Fault::NoFill;
}

void LocalAdHost::Tell(AdProviderType network, const std::string& zone, std::function<void()> notification) {
  const int times = FaultOf(network, zone) == Fault::Twice ? 2 : 1;
  // Passes the lambda itself and not the routine that it returns, because the captured values live
  // in the lambda and are still read after each wait.
  StartRoutine([notification = std::move(notification), times]() -> Routine {
    for (int i = 0; i < times; ++i) {
      // Waiting even before the first call means that the game never gets an event while it is
      // still inside the call that caused it.
      co_await NextFrame();
      notification();
    }
  });
}

void LocalAdHost::Load(AdProviderType network, const std::string& zone, OnLoaded onLoaded) {
  const Fault fault = FaultOf(network, zone);
  // With the fault `NeverReady` the simulated ad network never answers. This tests whether the game stops waiting by
  // itself.
  if (fault == Fault::NeverReady) return;
  const float seconds = fault == Fault::Late ? lateSeconds : loadSeconds;
  StartRoutine([this, network, zone, onLoaded = std::move(onLoaded), fault, seconds]() -> Routine {
    co_await Seconds(seconds);
    // Looks at the connection after the wait, so a connection lost meanwhile counts, and it takes
    // precedence over "no fill".
    const char* const error = !Application::IsReachable() ? "no network" : fault == Fault::NoFill ? "no fill" : "";
    Tell(network, zone, [onLoaded, error] { onLoaded(error); });
  });
}

void LocalAdHost::Play(AdProviderType network, const std::string& zone, Film film) {
  const Fault fault = FaultOf(network, zone);
  // Leaves out events without a callback. `onFailed` and `onClosed` are wrapped in lambdas below,
  // which hides an empty one from this check, so callers must set both.
  const auto tell = [this, network, zone](std::function<void()> notification) {
    if (notification) Tell(network, zone, std::move(notification));
  };
  if (fault == Fault::ShowError || playing_) {
    return tell([onFailed = film.onFailed] { onFailed("the film can't be shown"); });
  }
  const auto onClosed = [tell, film](bool wasWatched) {
    // The reward is reported before the closing, in the order that `Film` promises. A skipped film
    // reports only its closing.
    if (wasWatched) tell(film.onWatched);
    tell([onClosed = film.onClosed, wasWatched] { onClosed(wasWatched); });
  };
  tell(film.onShown);
  // Reports a film as shown, watched and closed without putting anything on the screen.
  if (fault == Fault::Instant) return onClosed(true);
  playing_ = Instantiate("ads/film", &GetObject()).Get<AdFilm>();
  playing_->Play(NextCampaign(), [tell, film] { tell(film.onClicked); }, onClosed);
}

std::shared_ptr<void> LocalAdHost::ShowBanner(BannerPosition position, std::function<void()> onClicked) {
  const AdCampaign& campaign = NextCampaign();
  Object& strip = Instantiate("ads/strip", &GetObject());
  strip.Get("icon").Get<Image>().picture = Picture::Named(campaign.icon);
  strip.Get("title").Get<Translation>().Set(campaign.title);
  strip.Get<Button>().tap.Add([this, &campaign, onClicked = std::move(onClicked)] {
    if (onClicked) onClicked();
    Open(campaign);
  });
  // The positions "left" and "right" of a banner mean the sides of the screen, even when the game is shown in a
  // language that is written from right to left.
  constexpr std::array<Vec2, 6> corners = {{{0.5f, 1}, {0.5f, 0}, {0, 1}, {1, 1}, {0, 0}, {1, 0}}};
  const auto index = static_cast<std::size_t>(position);
  // A position outside the table gets the first corner.
  const Vec2 corner = corners[index < corners.size() ? index : 0];
  // Anchors and pivot are the same point, so the strip's own corner lies on that corner of the
  // screen and the strip stays inside it.
  strip.SetAnchors(corner, corner);
  strip.SetPivot(corner);
  strip.SetAnchoredPosition({});
  // The pointer doesn't own the strip's memory. Its deleter goes through a `Ref`, because the
  // strip is a child of the host and may be gone before the pointer is released.
  return {&strip, [strip = Ref<Object>(strip)](void*) {
            if (strip) strip->Destroy();
          }};
}

}  // namespace veloria
