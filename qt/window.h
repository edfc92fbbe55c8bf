// The game's window, upright like a phone, and what a run without a display tells of it.
#pragma once
#include <QQuickView>

#include "qt/qt_front_end.h"

class Window : public QQuickView {
  Q_OBJECT

 public:
  Window(ElementTree& tree, QSize size);
  ~Window() override;
  QtFrontEnd& Front() { return front_; }
  // A picture of what is to be seen now: build/pictures/<name>.png
  void Picture(const std::string& name);

 protected:
  bool event(QEvent* event) override;

 private:
  QtFrontEnd front_;
  bool touches_nothing_ = false;
};
