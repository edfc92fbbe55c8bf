#include "engine/element/page_dots.h"

void PageScrollStepper::Follow(ListElement& pages) {
  pages_ = &pages;
  listens_.Clear();
  elements.Clear();
  for (int i = 0; i < pages.Count(); ++i) {
    listens_ += elements.Add().button.OnClick([&pages, i] { pages.OpenPage(i); });
  }
  listens_ += leftButton.OnClick([&pages] { pages.OpenPage(pages.Page() - 1); });
  listens_ += rightButton.OnClick([&pages] { pages.OpenPage(pages.Page() + 1); });
  listens_ += pages.WatchPage([this](int page) { SetSelectedIndex(page); });
}

void PageScrollStepper::SetSelectedIndex(int page) {
  for (int i = 0; i < elements.Count(); ++i) elements[i].selectedImage.SetActive(i == page);
  const bool is_last = page > 0 && page == elements.Count() - 1;
  leftButton.SetInteractable(page != 0);
  rightButton.SetInteractable(!is_last);
}
