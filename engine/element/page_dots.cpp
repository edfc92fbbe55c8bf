#include "engine/element/page_dots.h"

#include <algorithm>

namespace {
constexpr float kScrollSeconds = 0.7f;
}

void PageScrollStepper::Follow(ListElement& pages) {
  pages_ = &pages;
  listens_.Clear();
  elements.Clear();
  for (int i = 0; i < pages.Count(); ++i) {
    listens_ += elements.Add().button.OnClick([this, i] { GoTo(i); });
  }
  listens_ += leftButton.OnClick([this] { GoTo(current_ - 1); });
  listens_ += rightButton.OnClick([this] { GoTo(current_ + 1); });
  // While two pages are in sight, the list is still moving.
  listens_ += pages.OnRowsInSight([this](int first, int last) {
    if (first == last) SetSelectedIndex(first);
  });
  SetSelectedIndex(std::clamp(current_, 0, std::max(pages.Count() - 1, 0)));
}

void PageScrollStepper::GoTo(int page) {
  if (page < 0 || page >= elements.Count()) return;
  SetSelectedIndex(page);
  pages_->ScrollTo(page, kScrollSeconds);
}

void PageScrollStepper::SetSelectedIndex(int page) {
  current_ = page;
  for (int i = 0; i < elements.Count(); ++i) elements[i].selectedImage.SetActive(i == page);
  const bool is_last = page > 0 && page == elements.Count() - 1;
  leftButton.SetInteractable(page != 0);
  rightButton.SetInteractable(!is_last);
}
