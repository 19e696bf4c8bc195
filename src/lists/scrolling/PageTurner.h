#pragma once

#include "engine/Component.h"

namespace veloria {

class Button;
class ListView;
class Translation;

// Turns the pages of a list by a tap, and tells which one is in view: two keys, the number, and a row of dots with a
// star among them. Where there are more pages than dots, the number stands alone.
class PageTurner : public Component {
 public:
  Ref<ListView> list;
  Ref<Object> turner;  // all of these; hidden while there is a single page
  Ref<Button> previous;
  Ref<Button> next;
  Ref<Object> dots;
  Ref<Object> star;  // one of them
  Ref<Translation> pageText;
  int totalPage = 1;  // counts where the last ones aren't in the list yet

  void Previous() { Turn(-1); }
  void Next() { Turn(1); }

  void Update() override;
  static void Describe(Type& type);

 private:
  int LastPage() const;
  int PageCount() const { return std::max(totalPage, LastPage() + 1); }
  // The one of which most is in view.
  int Page() const;
  void Turn(int step);
  void Show(int page);

  std::pair<int, int> shown_;  // the page, and how many there are
};

}  // namespace veloria
