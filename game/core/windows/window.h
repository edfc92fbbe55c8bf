// A window is a name and the controllers that show it, first in front. All windows stand in catalogue.cpp, one a line.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "game/core/windows/signals.h"
#include "game/core/windows/ui_controller.h"

enum class EWindowKind : std::uint8_t {
  Base,
  PopUp,  // leaves the base window below it visible
  Wait    // only keeps fingers off: what is below stays as it is, and isn't shown anew when it goes
};

struct WindowVo {
  std::string_view Type;  // "HomeWindow"
  std::string_view Name;  // "Home": for data, counters and analytics. Two windows may share one
  EWindowKind Kind;
  std::string_view Controllers;  // their types, with blanks between
};
std::span<const WindowVo> GameWindows();
std::span<const WindowVo> LoadWindows();

struct UiWindowState {
  bool IsActive, InFocus;
};

class WindowBase {
 public:
  WindowBase(const WindowVo& settings, std::vector<IUiController*> controllers)
      : settings_(settings), controllers_(std::move(controllers)) {}
  std::string_view Name() const { return settings_.Name; }
  std::string_view Type() const { return settings_.Type; }
  bool IsPopUp() const { return settings_.Kind != EWindowKind::Base; }
  bool IsWait() const { return settings_.Kind == EWindowKind::Wait; }
  void SetState(UiWindowState state, EWindowChange change);
  void Back(EWindowChange change);  // to the state before
  std::vector<Element*> GetUiElements() const;

 private:
  void ProcessState(EWindowChange change);
  const WindowVo& settings_;
  std::vector<IUiController*> controllers_;
};

// The name of the window that had the focus last.
struct WindowState {
  std::string CurrentWindowName;
};

// The stack of open windows of one layer. Everybody drives it by signals.
class WindowsController {
 public:
  WindowsController(std::span<const WindowVo> windows, EWindowLayer layer) : catalogue_(windows), layer_(layer) {}
  void OnScopeStart();
  void OnScopeEnd();

  std::vector<WindowBase*> Windows() const;  // the open ones, top first
  // Whether there is a window of this name or type, so that its button can stay locked until there is.
  bool Has(std::string_view name) const { return Find(name); }
  const std::vector<std::unique_ptr<WindowBase>>& All() const { return windows_; }
  void Reset();

  // Where an inner scope shows windows too, its controller is in charge, and closes the others with its first window.
  struct InCharge {
    std::vector<WindowsController*> controllers;
  };

 private:
  struct Opened {
    WindowBase* window;
    std::vector<WindowBase*> covered;  // what it hid or took the focus from, and gives back
  };
  template <class Signal, class F>
  void On(F act);
  WindowBase* Find(std::string_view name) const;
  void Open(const std::string& name);
  void Back();
  void Focus(WindowBase& window);

  std::span<const WindowVo> catalogue_;
  EWindowLayer layer_;
  SignalBus& signals_ = use;
  WindowState& state_ = use;
  InCharge& in_charge_ = use;
  std::vector<std::unique_ptr<WindowBase>> windows_;
  std::vector<Opened> stack_;
  Listenings listens_;
};

// Binds what a scope with windows needs. It comes before all that calls BindView.
void BindWindows(Scope& scope, std::span<const WindowVo> windows, EWindowLayer layer = EWindowLayer::Local);
