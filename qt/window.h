// The game's window, upright like a phone, and what a run without a display tells of it.
#pragma once
#include <QElapsedTimer>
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
  // What a player can't read to its end, and which views have no painter of their own.
  QStringList Faults() const;

  // Full of life for a while: each frame is painted. Then every other one is enough, which spares the battery.
  void Stir() { since_stir_.start(); }
  void MayRest(bool may) { may_rest_ = may; }
  double rests_after = 20;  // seconds without a touch

 protected:
  bool event(QEvent* event) override;

 private:
  bool Rests();

  QtFrontEnd front_;
  QElapsedTimer since_stir_, since_painted_;
  bool may_rest_ = false;
  bool touches_nothing_ = false;
};
