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

// What the player pays if they answer a question with yes.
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

// What the player buys, as the question about the purchase shows it.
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

// Asks the player questions in popup windows. The callback of a question is always called, even if the window closes
// without an answer.
class PopupManager : public Component {
 public:
  // The kinds of popup: a question with the buttons yes and no, a message with one button, and a question whose yes
  // deletes something.
  enum class type { Question, Msg, Danger };
  // The answer to a question: yes or no. Missing if the window closed without an answer, because the page has changed
  // or another question has replaced this one.
  using Answer = std::optional<bool>;
  static inline Ref<PopupManager> instance;

  Ref<Popup> popUp;
  Ref<PurchasePopup> purchase;
  Ref<Image> bought;  // what was just bought, while it swells; windows that open then lie above
  Ref<Image> taken;   // the same for things that then fly to the button "Home"
  // The groups of buttons in the popup window that most pages share; each kind of popup shows one group.
  std::vector<Ref<Object>> keys;
  Ref<Translation> messageButtonText;
  Ref<Object> mapRefundPopupObj;
  Ref<Text> mapRefundAdCounterText;

  // Asks a question in the given window, whose buttons must call `OnSubmit`. An answer doesn't close the window: the
  // callback does that, or asks the next question in it. Until then the player can answer again.
  void AskIn(Ref<Object> window, std::function<void(Answer)> onAnswer);
  // Asks a question, or shows a message with one button, in the popup window that most pages share. If the window
  // closes without an answer, `onDone` gets a no. `key` is the text of a message's button; if it is empty, the button
  // keeps its text.
  void CreatePopup(const Words& question, type form, std::function<void(bool)> onDone, const Words& key = {});
  // Asks the player a question, and calls the function only after a yes.
  static void Ask(const Words& question, std::function<void()> onYes, type form = type::Question);
  // Shows in the open question popup how much the player pays if they answer yes.
  static void ShowPrice(const Price& price) { instance->popUp->ShowPrice(price); }
  // Asks whether to buy something, and shows a picture of it.
  static void AskToBuy(const Goods& goods, const Words& question, std::function<void()> onYes);
  // Lets the picture of what the player has just bought swell where `AskToBuy` has shown it. Something that they wear
  // from now on then flies to the page's button "Home", because they will see it there.
  static void ShowBought(bool isWorn);
  // Closes the question popup when it is open.
  void ClosePopup();
  // Called by the buttons of all popups. Gives the answer to the question in the topmost one.
  void OnSubmit(bool answer);
  // Answers the question for a player who presses the back key: with no, or by closing a message.
  void AnswerBack();
  // Asks the player who has lost a game whether they want their fee back. The window stays open until the callback
  // `onDone` closes it.
  void OpenMapRefundPopup(std::function<void(bool)> onDone);
  void CloseMapRefundPopup();

  void Update() override;
  static void Describe(Type& type);

 private:
  struct Question {
    Ref<Object> window;
    std::function<void(Answer)> onAnswer;
    bool isWaiting = false;  // whether the question in this popup still waits for the player's answer
    bool isMessage = false;
  };
  // Stores a question that is being asked. It replaces an older question in the same window.
  void Keep(Question question);
  // Calls the callbacks of unanswered questions without an answer, because their windows have closed. `isClosed` tells
  // for each question whether this has happened.
  void DropClosedQuestions(const std::function<bool(const Question&)>& isClosed);
  Question* Topmost();

  // The questions in the open popups: at most one for each window, with the latest at the end.
  std::vector<Question> questions_;
};

}  // namespace veloria
