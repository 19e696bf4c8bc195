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

// What a yes costs.
struct Price {
  int coins = 0;
  int tickets = 0;
  int donateTickets = 0;

  // What is paid either in coins or in tickets.
  static Price Of(int amount, bool isInCoins) { return isInCoins ? Price{.coins = amount} : Price{.tickets = amount}; }
};

// The body of the question popup.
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

// What a purchase is about.
struct Goods {
  Words title;
  Picture picture;
  Price price;
};

// The same with a picture.
class PurchasePopup : public Popup {
 public:
  Ref<Translation> title;
  Ref<Image> picture;

  void Show(const Goods& goods);
  static void Describe(Type& type);
};

// Asks the player. Whoever asks always gets an answer, also when something else closes the question.
class PopupManager : public Component {
 public:
  // Two keys, or one, or two of which the yes destroys something.
  enum class type { Question, Msg, Danger };
  // None when something else has closed the question, such as a change of page or the next one in the same window.
  using Answer = std::optional<bool>;
  static inline Ref<PopupManager> instance;

  Ref<Popup> popUp;
  Ref<PurchasePopup> purchase;
  std::vector<Ref<Object>> keys;  // by type
  Ref<Translation> msgButtonText;
  Ref<Object> mapRefundPopupObj;
  Ref<Text> mapRefundAdCounterText;

  // Asks in any window whose keys tap OnSubmit. It stays open until the handler closes it, or asks the next question
  // there; until then it may be answered again.
  void AskIn(Ref<Object> window, std::function<void(Answer)> onAnswer);
  // The same in the window that all share, where no answer is a no. A message waits for none. Empty captions leave the
  // present ones.
  void CreatePopup(const Words& question, type form, std::function<void(bool)> onDone, const Words& key = {});
  // Asks a question, and goes on only with a yes.
  static void Ask(const Words& question, std::function<void()> onYes, type form = type::Question);
  // Tells, below the question that was just asked, what a yes costs.
  static void ShowPrice(const Price& price) { instance->popUp->ShowPrice(price); }
  // The same with a picture of what is bought.
  static void AskToBuy(const Goods& goods, const Words& question, std::function<void()> onYes);
  // Closes the question popup when it is open.
  void ClosePopup();
  // Answers the topmost question.
  void OnSubmit(bool answer);
  // Whoever goes back instead of answering says no to a question; a message has but one answer.
  void AnswerBack();
  // Offers the fee of a lost game. It stays open until its handler closes it.
  void OpenMapRefundPopup(std::function<void(bool)> onDone);
  void CloseMapRefundPopup();

  void Awake() override { instance = this; }
  void Update() override;
  static void Describe(Type& type);

 private:
  struct Question {
    Ref<Object> window;
    std::function<void(Answer)> onAnswer;
    bool isWaiting = false;  // somebody, for the first answer
    bool isMessage = false;
  };
  // Takes the place of the window's last one.
  void Keep(Question question);
  // Tells those who wait for an answer to such questions that none comes.
  void Miss(const std::function<bool(const Question&)>& isClosed);
  Question* Topmost();

  std::vector<Question> questions_;  // one a window, the last one asked at the end
};

}  // namespace veloria
