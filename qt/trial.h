// A run that nobody sits in front of: it plays by itself, tells what happens, and leaves pictures in build/pictures/.
#pragma once
#include <QElapsedTimer>
#include <QStringList>
#include <deque>
#include <functional>

#include "engine/signal/listening.h"
#include "game/core/app/app.h"
#include "qt/window.h"

class WindowBase;

class Trial {
 public:
  // Steps: open NAME, tap ELEMENT, drag ELEMENT ELEMENT, hold ELEMENT ELEMENT (a drag that does not end), write ELEMENT
  // TEXT, style dark, wait. `open all` opens every window there is.
  // An element is named by its path: HomeView.shopButton, slots.3.
  Trial(App& app, Window& window, QStringList steps);
  // Goes on by itself from here, as a patient player would, with a real pointer.
  void Autoplay() { autoplay_ = true; }
  // After each frame; `busy`: how many seconds the game needed for it.
  void Frame(double busy);
  void Picture();  // of the window that has the focus
  bool CameHome() const { return came_home_; }

 private:
  void Next();
  void Play();
  void Point(QEvent::Type what, QPointF at);
  QPointF Middle(const Element& element) const;
  void Do(const QStringList& words);
  int Find(const QString& path) const;
  void Focus(const WindowBase& window);
  void Tell();

  App& app_;
  Window& window_;
  Listenings listens_;
  QStringList steps_;
  int step_ = 0;
  bool autoplay_ = false, came_home_ = false;
  std::deque<std::function<void()>> hand_;  // what the pointer does in the coming frames
  std::string name_;                        // of the window with the focus
  int shown_ = 0;                           // for how many frames
  QElapsedTimer since_step_, since_line_;
  int frames_ = 0;  // since the last line
  double busy_ = 0;
};
