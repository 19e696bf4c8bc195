#include "social/profile/AllSouvenirs.h"

#include "base/Json.h"
#include "base/Log.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "services/backend/Social.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(ProfileAllSouvenirsCellView)
VELORIA_COMPONENT(ProfileAllSouvenirsController)
VELORIA_COMPONENT(AllSouvenirs)

// --- A page ---

void ProfileAllSouvenirsCellView::Describe(Type& type) {
  type.Field("souvenirItems", &ProfileAllSouvenirsCellView::souvenirItems);
  type.Field("pageText", &ProfileAllSouvenirsCellView::pageText);
}

void ProfileAllSouvenirsCellView::SetData(const std::vector<SouvenirClientData>& souvenirs, int page, int totalPages) {
  for (std::size_t i = 0; i < souvenirItems.size(); ++i) {
    souvenirItems[i]->GetObject().SetActive(i < souvenirs.size());
    if (i < souvenirs.size()) souvenirItems[i]->SetData(souvenirs[i]);
  }
  const std::string number = std::to_string(page + 1);
  const std::string total = std::to_string(totalPages);
  pageText->Set("صفحه " + number + " از " + total, "Page : " + number + " From " + total);
}

void ProfileAllSouvenirsController::Show(ProfileAllSouvenirsCellView& view,
                                         const std::vector<SouvenirClientData>& row) {
  view.SetData(row, static_cast<int>(&row - GetData().data()), totalPage);
}

// --- All pages ---

void AllSouvenirs::Describe(Type& type) { type.Field("allSouvenirsController", &AllSouvenirs::allSouvenirsController); }

void AllSouvenirs::Awake() {
  allSouvenirsController->OnListEnded.Add(*this, [this] {
    if (requestPageNumber_ > 0) AskForPage();
  });
}

void AllSouvenirs::Open(const std::string& playerId) {
  static Ref<AllSouvenirs> panel;
  UIManager& ui = *UIManager::instance;
  if (!panel) panel = BuildPart("main/all-souvenirs", ui.GetObject().Get("pages")).Get<AllSouvenirs>();
  panel->playerId_ = playerId;
  panel->requestPageNumber_ = 0;
  panel->isGetSouvenirsRequestRunning_ = panel->isSouvenirDataEnded_ = false;
  panel->AskForPage();
}

// The first page opens the panel.
void AllSouvenirs::AskForPage() {
  if (isGetSouvenirsRequestRunning_ || isSouvenirDataEnded_) return;
  isGetSouvenirsRequestRunning_ = true;
  UIManager::instance->ShowLoading(true);
  const bool isFirst = requestPageNumber_ == 0;
  // Those of somebody else may be wanted by the time of the answer.
  const auto take = [self = Ref(*this), playerId = playerId_, isFirst](const std::function<bool()>& read) {
    if (!self || self->playerId_ != playerId) return;
    UIManager::instance->ShowLoading(false);
    self->isGetSouvenirsRequestRunning_ = false;
    if (!read() && isFirst) TellOfFailure();
  };
  Social::GetClientSouvenirs(
      playerId_, requestPageNumber_,
      [this, take, isFirst](const Post::Respond& reply) {
        take([&] { return log::Guard("GetClientSouvenirs", [&] { Receive(reply.data, isFirst); }); });
      },
      [take](const Post::Respond&) { take([] { return false; }); });
}

void AllSouvenirs::Receive(const std::string& reply, bool isFirst) {
  const Json page = Json::Parse(reply);
  std::vector<SouvenirClientData> souvenirs = SouvenirClientData::ReadList(page["souvenirs"]);
  isSouvenirDataEnded_ = souvenirs.empty();
  ++requestPageNumber_;
  if (!isFirst) {
    if (!isSouvenirDataEnded_) allSouvenirsController->AddData(std::move(souvenirs));
    return;
  }
  const int perPage = allSouvenirsController->itemsPerRow;
  allSouvenirsController->totalPage = std::max((page.Get("total_count", 0) + perPage - 1) / perPage, 1);
  GetObject().MoveLast();
  UIManager::instance->OpenPopup(GetObject());
  isSouvenirDataEnded_ ? allSouvenirsController->SetEmpty() : allSouvenirsController->LoadData(souvenirs);
}

}  // namespace veloria
