/*
 * Draws one step of the challenge as a card and sells two things on it: skipping the step and
 * extra chances in the raffle. InitLevelUI must come first, since it stores the step's index that
 * the other methods work with. A skip is charged at once, on the device, after a second check. A
 * chance goes through Trades instead: BuyChance builds a record, AskForChance sends it to the
 * server, and PayChance takes the tickets and refreshes the cards once the trade is done.
 */
#include "rewards/challenges/UIChallengeLevel.h"

#include "base/AtStart.h"
#include "base/Log.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Translation.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/Trades.h"
#include "rewards/RewardTile.h"
#include "rewards/Rewards.h"
#include "rewards/challenges/ChallengeManager.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/backend/Social.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(UIChallengeLevel)

namespace {

void ReportSink(int price, const std::string& item) {
  GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, GameAnalyticsCurrencyType::Ticket, static_cast<float>(price),
                                      "Challenge", item);
}

void AskForChance(const Json& chance, const std::string& key, const Post::Callback& onDone,
                  const Post::Callback& onError) {
  Social::DoChallengeProgressAction(ChallengeProgressAction::Chance, chance["challenge"].As<std::string>(),
                                    chance["step"].As<int>(), chance["cup"].As<int>(), 0, 0, onDone, onError, key);
}

int PriceOfChance(const Json& chance) { return chance["price"].As<int>(); }

// The tickets are taken first, whatever has become of the challenge, because the server has
// accepted the purchase by now. The price comes from the record, so a later change of prices
// doesn't matter.
void PayChance(const Json& chance, const std::string&) {
  const int step = chance["step"].As<int>(), price = PriceOfChance(chance);
  Economy::DecreaseTicket(price, "Challenge_Chance_Step_" + std::to_string(step));
  ReportSink(price, "Chance_" + std::to_string(step));
  // The player has bought a chance in a challenge's raffle. If that challenge is over by now, the chance isn't stored.
  const auto& active = ChallengeManager::instance->activeChallenge;
  if (!active || active->uid != chance["challenge"].As<std::string>()) return;
  ChallengeMetaData data = ChallengeManager::MetaData();
  ++data.StepsExtraChance[step];
  // The changed data must be stored before the cards are refreshed, as ShowChances reads it from
  // the manager again. The upload comes last, so that it includes both the payment and the chance.
  ChallengeManager::SetMetaData(data);
  for (UIChallengeLevel* const card : World::Get().All<UIChallengeLevel>()) card->ShowChances();
  ProfileUpload::SaveOnline();
}

constexpr const char* chanceTrade = "chance";

// The callbacks work from the record that BuyChance builds and not from a card, so a trade can be
// finished while the challenge's page is closed. The names of the record's members must therefore
// be the same in all of them.
VELORIA_AT_START {
  Trades::Register(chanceTrade, {.ask = AskForChance,
                                 .done = PayChance,
                                 .refused = [](const Json&) { TellOfReturn(); },
                                 .isSingle = true,
                                 .held = PriceOfChance});
}

void TellItComesLater() {
  Tell({.fa = "ارتباط ضعیف است. شانس شما به‌زودی می‌رسد.",
        .en = "The connection is weak. Your chance will be there soon."});
}

// Needs an active challenge. An index outside its steps throws, and so does a negative one, which
// turns into a huge number in the cast.
const Challenge::Step& StepAt(int index) {
  return ChallengeManager::instance->activeChallenge->steps.at(static_cast<std::size_t>(index));
}

}  // namespace

void UIChallengeLevel::Describe(Type& type) {
  VELORIA_FIELDS(UIChallengeLevel, waiting, active, done, nodeWaiting, nodeActive, nodeDone, waitingNumber,
                 activeNumber, progress, roadBefore, roadAfter, goldBefore, goldAfter, levelDescription, bar,
                 levelProgressLbl, rewards, skipStepButtonObj, skipStepPriceTxt, prizes, raffle, raffledCup,
                 multiplierCountText, multiplierChanceButtonObj, multiplierChancePriceText, waitForRaffleObj);
  VELORIA_OPERATIONS(UIChallengeLevel, OnClickSkipStep, OnClickBuyExtraLotteryChance);
}

void UIChallengeLevel::InitLevelUI(int stepIndex, int level) {
  stepIndex_ = stepIndex;
  // With 2 completed steps, the cards 0 and 1 are done, card 2 is active and shows the number 3,
  // and the later ones are waiting.
  const bool isActive = stepIndex == level;
  const bool isDone = stepIndex < level;
  for (const Ref<Object>& look : {waiting, nodeWaiting}) look->SetActive(!isActive && !isDone);
  for (const Ref<Object>& look : {active, nodeActive}) look->SetActive(isActive);
  for (const Ref<Object>& look : {done, nodeDone}) look->SetActive(isDone);
  for (const Ref<Text>& number : {waitingNumber, activeNumber}) number->text = std::to_string(stepIndex + 1);

  const Challenge::Step& step = StepAt(stepIndex);
  levelDescription->Set(Words::Split(step.description));
  const ChallengeMetaData data = ChallengeManager::MetaData();
  const std::vector<GiftPanelReward> brings = Rewards::Read(step.rewards);
  // Only a completed step shows its raffle, and only if it brings something to raffle.
  const bool isRaffled = isDone && data.IsRaffle(stepIndex) && !brings.empty();
  ShowRewards(*rewards, brings, "main/reward-small");
  ShowRewards(*prizes, brings, "main/reward-plain");
  prizes->SetActive(!isActive && !isRaffled);
  raffle->SetActive(isRaffled);
  // Only the first reward is raffled. BuyChance takes the trophy's number from the same place, so
  // the two must stay in agreement.
  if (isRaffled) ShowRewards(*raffledCup, {brings.front()}, "main/reward-plain");

  const int skipPrice = ChallengeMetaData::Of(data.StepsSkipPrice, stepIndex);
  skipStepButtonObj->SetActive(skipPrice > 0);
  skipStepPriceTxt->text = UIManager::SetNut(skipPrice);
  ShowChances();
  UpdateProgress();
}

void UIChallengeLevel::UpdateProgress() {
  const std::vector<ChallengeManager::Goal> goals = ChallengeManager::instance->GoalsOf(stepIndex_);
  std::string text;
  // A step with two goals gives a text such as "3/10  1/2". The bar below has room for the first
  // goal only, so there must be at least one.
  for (const ChallengeManager::Goal& one : goals) {
    text += (text.empty() ? "" : "  ") + std::to_string(one.done) + "/" + std::to_string(one.count);
  }
  progress->text = levelProgressLbl->text = text;
  const ChallengeManager::Goal& goal = goals.front();
  // A goal with a count of 0 still gets a maximum of 1, so the bar never has an empty range.
  bar->maximum = static_cast<float>(std::max(goal.count, 1));
  bar->Set(static_cast<float>(goal.done));
}

// Shows the piece of road beside this step of the challenge, golden as far as the player has come. Its first half leads
// to the step, and its second half to the next one.
void UIChallengeLevel::ShowRoad(float reached, bool isLast) {
  roadBefore->SetActive(stepIndex_ > 0);
  roadAfter->SetActive(!isLast);
  // Each half of the road covers half a step, hence the factor 2. At 2.25 steps, step 2 has its
  // first half full, as (2.25 - 1.5) * 2 is cut to 1, and its second half filled to 0.5. At step 3
  // the result is negative and becomes 0.
  const auto grow = [&](const Ref<Object>& gold, float begin) {
    const float length = gold->Parent()->Size().y;
    gold->SetSize({gold->Size().x, length * std::clamp((reached - begin) * 2, 0.0f, 1.0f)});
  };
  const auto step = static_cast<float>(stepIndex_);
  grow(goldBefore, step - 0.5f);
  grow(goldAfter, step);
}

// Shows how many chances to win this step's trophy the player has in the raffle. Everybody has one; more can be bought.
void UIChallengeLevel::ShowChances() {
  const ChallengeMetaData data = ChallengeManager::MetaData();
  const int bought = ChallengeMetaData::Of(data.StepsExtraChance, stepIndex_);
  const int most = ChallengeMetaData::Of(data.StepExtraChanceMax, stepIndex_);
  // Both numbers include the free chance: 2 bought out of at most 4 are shown as "3 / 5".
  multiplierCountText->text = std::to_string(bought + 1) + " / " + std::to_string(most + 1);
  multiplierChancePriceText->text = UIManager::SetNut(data.ChancePrice(stepIndex_));
  const bool canBuy = data.CanBuyChance(stepIndex_);
  multiplierChanceButtonObj->SetActive(canBuy);
  waitForRaffleObj->SetActive(!canBuy);
}

void UIChallengeLevel::OnClickSkipStep() {
  const int price = ChallengeMetaData::Of(ChallengeManager::MetaData().StepsSkipPrice, stepIndex_);
  if (!Economy::CheckCanPayTicketPrice(price, true)) return;
  PopupManager::Ask(areYouSure, [this, price] {
    // While the player was being asked whether to skip the step, they may have completed it, or the challenge may have
    // ended. Then nothing is bought.
    if (stepIndex_ != ChallengeManager::challeng_level() || !skipStepButtonObj->IsActive()) return;
    if (ChallengeManager::instance->GetPhase() != ChallengeManager::Phase::Running) return;
    if (!Economy::CheckCanPayTicketPrice(price, true)) return;
    // This number counts from 0, unlike the one on the card: skipping the step shown as 3 is
    // reported as "Skip_2".
    const std::string number = std::to_string(stepIndex_);
    Economy::DecreaseTicket(price, "Challenge_Skip_Step_" + number);
    ReportSink(price, "Skip_" + number);
    // Hidden before the step is skipped, because the check above takes a hidden button as a sign
    // that there is nothing left to buy.
    skipStepButtonObj->SetActive(false);
    ChallengeManager::instance->SkipStep();
  });
  PopupManager::ShowPrice({.tickets = price});
}

void UIChallengeLevel::OnClickBuyExtraLotteryChance() {
  // While an earlier purchase awaits its answer, no second one is started, and the player is told
  // that their chance is on its way.
  if (Trades::CountOpen(chanceTrade) > 0) return TellItComesLater();
  const int price = ChallengeManager::MetaData().ChancePrice(stepIndex_);
  if (!Economy::CheckCanPayTicketPrice(price, true)) return;
  PopupManager::Ask({.fa = "آیا از خرید شانس مجدد مطمئن هستید؟",
                     .en = "Are you sure you want to purchase another chance at the raffle?"},
                    [this, price] { BuyChance(price); });
  PopupManager::ShowPrice({.tickets = price});
}

void UIChallengeLevel::BuyChance(int price) {
  // If the page of the challenge was closed while the player was being asked, they can't buy a chance in the raffle any
  // more.
  if (!IsShown()) return TellOfFailure();
  const std::vector<GiftPanelReward> brings = Rewards::Read(StepAt(stepIndex_).rewards);
  // A step without rewards gives 0, and so does a value that doesn't begin with a number.
  const int cup = brings.empty() ? 0 : std::atoi(brings.front().value.c_str());
  const Json chance = Json::Record{{"challenge", ChallengeManager::instance->activeChallenge->uid},
                                   {"step", stepIndex_},
                                   {"cup", cup},
                                   {"price", price}};
  // No tickets are taken here, since PayChance does that. An open trade isn't a failure: it has no
  // answer yet, so the player is told to expect the chance later.
  const auto tell = [](Trades::State state, const std::string& word) {
    log::Info("DoChallengeProgressAction : " + word);
    if (state == Trades::State::Done) {
      Tell({.fa = "با موفقیت انجام شد", .en = "Successful"});
    } else if (state == Trades::State::Open) {
      TellItComesLater();
    } else {
      TellOfFailure();
    }
  };
  Trades::Make(chanceTrade, chance, WhileLoading(tell));
}

}  // namespace veloria
