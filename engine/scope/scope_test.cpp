#include "engine/scope/scope.h"

#include <gtest/gtest.h>

#include "engine/signal/signal_bus.h"

namespace {
struct Log {
  std::string text;
};
struct Role {
  virtual ~Role() = default;
  virtual char Letter() const = 0;
};
template <char C>
struct Actor : Role {
  char Letter() const override { return C; }
  Log& log = use;
  void OnScopeStart() { log.text += C; }
  void OnTick() { log.text += C; }
  void OnScopeEnd() { log.text += C; }
  ~Actor() override { log.text += '~'; }
};
struct Cast {
  std::vector<Role*> all = use;
  Log& log = use;
};
struct Counter {
  int n = 0;
};
struct Two {
  Counter &first = use[1], &second = use[2];
};

struct B;
struct A {
  explicit A(B&) {}
};
struct C {
  explicit C(A&) {}
};
struct B {
  explicit B(C&) {}
};
struct Missing;
struct Wants {
  Missing& missing = use;
};
struct Outer {
  explicit Outer(Wants&) {}
};
struct Store {
  virtual ~Store() = default;
  virtual std::string Text() { return "store"; }
};
struct CachedStore : Store {
  explicit CachedStore(Store& inner) : inner(inner) {}
  std::string Text() override { return "cached " + inner.Text(); }
  Store& inner;
};
struct Right;
struct Left {
  Later<Right> other;
};
struct Right {
  Left& left = use;
  int n = 8;
};

template <class T>
std::string ErrorOf(Scope& scope) {
  try {
    scope.Get<T>();
  } catch (const ScopeError& e) {
    return e.what();
  }
  return "no error";
}
}  // namespace

TEST(Scope, StartsTicksAndEndsInOrder) {
  Log log;
  {
    Scope project;
    project.Bind(log);
    project.Bind<Actor<'p'>>().As<Role>();
    project.Start();
    Scope game(&project);
    game.Bind<Actor<'b'>>().As<Role>().Order(5);
    game.Bind<Actor<'a'>>().As<Role>();
    game.Bind<Cast>();
    EXPECT_EQ(log.text, "p");
    game.Start();
    game.Tick();
    EXPECT_EQ(log.text, "pabab");
    std::string cast;
    for (Role* role : game.Get<Cast>().all) cast += role->Letter();
    EXPECT_EQ(cast, "pba");
    EXPECT_EQ(game.All<Role>(Scope::Reach::Own).size(), 2u);
    log.text.clear();
  }
  EXPECT_EQ(log.text, "ba~~p~");
}

TEST(Scope, FindsByIdDecoratesAndCutsCircles) {
  Scope scope;
  scope.Bind<Counter>().Id(1);
  scope.Bind(std::make_unique<Counter>(Counter{5})).Id(2);
  scope.Bind<Two>();
  scope.Bind<Store>();
  EXPECT_EQ(scope.Get<Two>().second.n, 5);
  EXPECT_EQ(&scope.Get<Two>().first, &scope.Get<Counter>(1));
  Scope inner(&scope);
  inner.Bind<Left>();
  inner.Bind<Right>();
  EXPECT_EQ(inner.Get<Left>().other->n, 8);
  EXPECT_EQ(scope.New<CachedStore>(scope.Get<Store>())->Text(), "cached store");
}

TEST(Scope, SaysInOneLineWhatIsMissing) {
  Scope scope;
  scope.Bind<A>();
  scope.Bind<B>();
  scope.Bind<C>();
  scope.Bind<Wants>();
  scope.Bind<Outer>();
  scope.Bind<Counter>();
  scope.Bind<Counter>();
  EXPECT_EQ(ErrorOf<A>(scope), "these need each other (one of them needs a Later<>): A > B > C > A");
  EXPECT_EQ(ErrorOf<Outer>(scope), "nothing is bound for the last of: Outer > Wants > Missing");
  EXPECT_EQ(ErrorOf<Counter>(scope), "several objects can be Counter");
  EXPECT_THROW(Cast(), ScopeError);
}

namespace {
struct SignalMerge {
  int level = 0;
};
}  // namespace

TEST(SignalBus, IsSafeWhileItDelivers) {
  SignalBus signals;
  std::string log;
  Listening second;
  Listenings more;
  const auto first = signals.On<SignalMerge>([&](const SignalMerge& s) {
    log += std::to_string(s.level);
    second.Leave();
    more += signals.On<SignalMerge>([&] { log += "n"; });
    if (s.level == 1) signals.Fire(SignalMerge{2});
  });
  second = signals.On<SignalMerge>([&] { log += "never"; });
  const auto third = signals.On(SignalTypeOf<SignalMerge>(), [&](const void*) { log += "t"; });
  signals.Fire(SignalMerge{1});
  EXPECT_EQ(log, "12tnt");
}
