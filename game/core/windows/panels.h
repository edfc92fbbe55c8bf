// What features bring to a window of somebody else: shelves of the shop, pages of the errands and of the logbook. A panel
// lives in the feature that knows what it shows, and is painted by the .qml of its view:
//
//   class BoxesPanel : public Panel<EQuestsPage, BoxesView> {
//    public:
//     BoxesPanel() : Panel(EQuestsPage::Errands, 1) {}    // below the panels of that page that have smaller numbers
//     void OnShow() override { ... }                      // the player looks at it
//   };
//   BindPanel<BoxesPanel>(game);
//
//   Waiting.Set(3);                                       // how much there is to collect: a number on the page's tab
#pragma once
#include "engine/element/element.h"
#include "engine/scope/scope.h"
#include "engine/time/observable.h"

class IPanel {
 public:
  virtual ~IPanel() = default;
  // The player turns to its page. It may come in sight later.
  virtual void OnOpen() {}
  // Also when a window that lay over it has closed.
  virtual void OnShow() {}
  virtual void OnHide() {}

  View& Shown;
  const int Order;
  Observable<int> Waiting;

 protected:
  IPanel(View& shown, int order) : Shown(shown), Order(order) {}
};

// `Page` names the window, too: each has an enumeration of its own. A window finds its panels by use.
template <class Page>
class PanelOf : public IPanel {
 public:
  using PageType = Page;
  const Page On;

 protected:
  PanelOf(View& shown, Page on, int order) : IPanel(shown, order), On(on) {}
};

template <class Page, class V>
class Panel : public PanelOf<Page> {
 protected:
  explicit Panel(Page on, int order = 0) : PanelOf<Page>(view_, on, order) {}
  V view_;
};

template <class P>
Scope::Binding<P> BindPanel(Scope& game) {
  return game.Bind<P>().template As<PanelOf<typename P::PageType>>();
}
