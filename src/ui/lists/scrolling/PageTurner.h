#pragma once

#include "engine/Component.h"

namespace veloria {

class Button;
class ListView;
class Translation;

// The buttons by which the player turns the pages of a list. Between them are the number of the present page and a dot
// for each page. If there are too many pages for the dots, only the number is shown.
class PageTurner : public Component {
 public:
  Ref<ListView> list;
  Ref<Object> turner;  // holds the page buttons, the number and the dots; hidden if there is only one page
  Ref<Button> previous;
  Ref<Button> next;
  Ref<Object> dots;
  Ref<Object> star;  // marks the present page in the row of dots
  Ref<Translation> pageText;
  int totalPage = 1;  // how many pages the list has, including those that aren't loaded yet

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
