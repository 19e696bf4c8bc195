#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"
#include "ui/Panels.h"

namespace veloria {

class Image;
class Text;
class Translation;

// The price of answering a question with yes.
struct Price {
  int coins = 0;
  int tickets = 0;
  int donateTickets = 0;

  // The price of something that costs either coins or tickets.
  static Price Of(int amount, bool isInCoins) { return isInCoins ? Price{.coins = amount} : Price{.tickets = amount}; }
};

// The content of the window that asks the player a question.
class Popup : public Component, public BackListener {
 public:
  Ref<Translation> description;
  Ref<Object> prices;
  Ref<Text> coins;
  Ref<Text> tickets;
  Ref<Text> donateTickets;

  void Init(const Words& question);
  void ShowPrice(const Price& price);
  void OnBack() override;
  static void Describe(Type& type);
};

// The goods of a purchase, as its question shows them.
struct Goods {
  Words title;
  Picture picture;
  Price price;
};

// The content of the window that asks whether to buy something, with a picture.
class PurchasePopup : public Popup {
 public:
  Ref<Translation> title;
  Ref<Image> picture;

  void Show(const Goods& goods);
  static void Describe(Type& type);
};

// Asks the player questions. The callback of a question is always called, also when something else closes the question.
class PopupManager : public Component {
 public:
  // The forms of a question: with two buttons, with one button, or with two buttons of which the yes destroys
  // something.
  enum class type { Question, Msg, Danger };
  // The answer to a question: yes or no; none when something else has closed the question, such as a change of page or
  // the next question in the same window.
  using Answer = std::optional<bool>;
  static inline Ref<PopupManager> instance;

  Ref<Popup> popUp;
  Ref<PurchasePopup> purchase;
  std::vector<Ref<Object>> keys;  // the groups of buttons, by type
  Ref<Translation> msgButtonText;
  Ref<Object> mapRefundPopupObj;
  Ref<Text> mapRefundAdCounterText;

  // Asks in any window whose buttons call OnSubmit. The window stays open until the handler closes it, or asks the next
  // question there; until then the player may answer again.
  void AskIn(Ref<Object> window, std::function<void(Answer)> onAnswer);
  // Asks in the window that all questions share; there no answer counts as a no. A message has one button, and nobody
  // waits for it. Empty captions leave the present ones.
  void CreatePopup(const Words& question, type form, std::function<void(bool)> onDone, const Words& key = {});
  // Asks a question, and goes on only after a yes.
  static void Ask(const Words& question, std::function<void()> onYes, type form = type::Question);
  // Shows below the question that was just asked what a yes costs.
  static void ShowPrice(const Price& price) { instance->popUp->ShowPrice(price); }
  // Asks whether to buy something, with a picture of it.
  static void AskToBuy(const Goods& goods, const Words& question, std::function<void()> onYes);
  // Closes the question popup when it is open.
  void ClosePopup();
  // Answers the topmost question.
  void OnSubmit(bool answer);
  // Gives the answer of a player who uses the back key: no to a question; a message only has one answer.
  void AnswerBack();
  // Offers to give back the fee of a lost game. The window stays open until its handler closes it.
  void OpenMapRefundPopup(std::function<void(bool)> onDone);
  void CloseMapRefundPopup();

  void Awake() override { instance = this; }
  void Update() override;
  static void Describe(Type& type);

 private:
  struct Question {
    Ref<Object> window;
    std::function<void(Answer)> onAnswer;
    bool isWaiting = false;  // whether the first answer is still awaited
    bool isMessage = false;
  };
  // Stores a question, in place of the last one that was asked in the same window.
  void Keep(Question question);
  // Tells the callbacks of unanswered questions that no answer comes, for all questions for which `isClosed` is true.
  void Miss(const std::function<bool(const Question&)>& isClosed);
  Question* Topmost();

  std::vector<Question> questions_;  // at most one for each window, the last one asked at the end
};

}  // namespace veloria
