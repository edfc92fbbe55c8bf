// How anybody opens and closes windows, and hears of it. Windows are opened by name: whoever opens one needs not know
// it.
#pragma once
#include <string>

#include "engine/signal/signal_bus.h"

enum class EWindowLayer { Local = 0, Project = 1 };

struct SignalOpenWindow {
  std::string Name;
  EWindowLayer Layer = EWindowLayer::Local;
};
struct SignalBackWindow {
  EWindowLayer Layer = EWindowLayer::Local;
};
struct SignalOpenRootWindow {
  EWindowLayer Layer = EWindowLayer::Local;
};

inline void OpenWindow(SignalBus& signals, std::string name) { signals.Fire(SignalOpenWindow{std::move(name)}); }
inline void BackWindow(SignalBus& signals) { signals.Fire(SignalBackWindow{}); }

class WindowBase;

// What the windows tell of themselves. Active and focus come together, after each opening and each way back.
struct WindowSignal {
  WindowBase* Window = nullptr;
  EWindowLayer Layer = EWindowLayer::Local;
};
struct SignalShowWindow : WindowSignal {};  // it was opened
struct SignalActiveWindow : WindowSignal {};
struct SignalFocusWindow : WindowSignal {};
struct SignalCloseWindow : WindowSignal {};
struct SignalUpdateWindowUiElements {};  // the window in front has new elements with names
