#pragma once

#include "engine/Component.h"

namespace veloria {

class Button;
class ListView;
class Translation;

// Two buttons that turn the pages of a list, with the number of the page in view and a row of dots, one of which is a
// star. When there are more pages than dots, only the number is shown.
class PageTurner : public Component {
 public:
  Ref<ListView> list;
  Ref<Object> turner;  // holds the page buttons, the number and the dots; hidden if there is only one page
  Ref<Button> previous;
  Ref<Button> next;
  Ref<Object> dots;
  Ref<Object> star;  // shown in place of the dot for the present page
  Ref<Translation> pageText;
  int totalPage = 1;  // the number of all pages, including those that aren't loaded yet

  void Previous() { Turn(-1); }
  void Next() { Turn(1); }

  void Update() override;
  static void Describe(Type& type);

 private:
  int LastPage() const;
  int PageCount() const { return std::max(totalPage, LastPage() + 1); }
  // The page that fills the largest part of the view.
  int Page() const;
  void Turn(int step);
  void Show(int page);

  std::pair<int, int> shown_;  // the page number and the number of pages that are shown now
};

}  // namespace veloria
