// A row of dots under a list that shows one row at a time, with arrows to the page before and the next one.
//
//   List<InfoPage> pages{this, "pages"};
//   PageScrollStepper stepper{this, "stepper"};
//   view.pages.Fill(...);
//   view.stepper.Follow(view.pages);
#pragma once
#include "engine/element/list.h"

struct PageScrollStepperElement : View {
  Image selectedImage{this, "selectedImage"};
  Button button{this, "button"};
};

class PageScrollStepper : public View {
 public:
  using View::View;
  List<PageScrollStepperElement> elements{this, "elements"};
  Button leftButton{this, "leftButton"}, rightButton{this, "rightButton"};

  // Makes a dot for each page. Call it again when the number of pages changes.
  void Follow(ListElement& pages);
  int CurrentIndex() const { return pages_ ? pages_->Page() : 0; }

 private:
  void SetSelectedIndex(int page);

  ListElement* pages_ = nullptr;
  Listenings listens_;
};
