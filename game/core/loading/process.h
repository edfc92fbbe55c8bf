// The steps that lead into the game, one after another. A feature that has to know something before the game begins writes
// its own step, in its own folder:
//
//   class LoadTournamentInfoProcess : public IProcess {
//     void Do() override {
//       Ask(GetTournamentInfo{}, [this](const TournamentInfoValue& info) { info.isRegistered ? AskForPool() : Complete(); });
//     }
//   };
//   project.Bind<LoadTournamentInfoProcess>().As<IProcess>();
//
// scene_loading.cpp has the order of all steps. If a step only needs one answer, message_listener.h has a shorter way.
#pragma once
#include "engine/signal/signal_bus.h"
#include "engine/time/timers.h"
#include "game/core/messages/messages.h"
#include "game/core/net/web_sockets.h"

class IProcess {
 public:
  virtual ~IProcess() = default;
  std::string_view Name() const { return TypeNameOf(typeid(*this)); }

 protected:
  // Begins the step. It ends with Complete or Fail, now or later; each loading begins it anew.
  virtual void Do() = 0;
  // The step fails when it takes more seconds of frames than this. Time in which the device sleeps does not count.
  virtual double Patience() const { return 3 * WebSockets::kPatience; }
  static constexpr double kForEver = 1e9;

  void Complete() { End(State::Completed); }
  // Tells the player what is wrong. The loading stops until the player begins it anew.
  void Fail(std::string message = "Error.UnknownError", ErrorType type = ErrorType::Error);
  // `then` takes the value of the answer. Without a good answer the step has failed.
  template <class R, class F>
  void Ask(R request, F then) {
    waits_ += server_.Send(std::move(request), [this, then = std::move(then)](const Replied<R>& reply) {
      reply.IsSuccess() ? then(reply.Value) : Fail();
    });
  }

  WebSockets& server_ = use;
  SignalBus& signals_ = use;
  Timers& timers_ = use;
  Listenings waits_;  // answers and timers that the step waits for; dropped at its end

 private:
  friend class LoadingProcessor;
  enum class State : std::uint8_t { Idle, Running, Completed, Failed } state_ = State::Idle;
  void End(State how) {
    state_ = how;
    waits_.Clear();
  }
  double begun_ = 0;
};

// One run through the steps. The destructor ends the present step, so that a late answer to it does nothing.
class LoadingProcessor {
 public:
  explicit LoadingProcessor(const Clock& clock) : clock_(clock) {}
  LoadingProcessor(const LoadingProcessor&) = delete;
  ~LoadingProcessor();

  LoadingProcessor& AddProcess(IProcess& process);
  // Runs steps until one has to wait. Part of every frame.
  void DoProcess();
  float Progress() const;  // 0 to 1
  bool IsOver() const { return done_ == processes_.size(); }
  // The name of the present step; of the last one when all are done.
  std::string_view CurrentProcessClassName() const { return process_ ? process_->Name() : ""; }

 private:
  void Start(IProcess& process);
  const Clock& clock_;
  std::vector<IProcess*> processes_;
  std::size_t done_ = 0;
  IProcess* process_ = nullptr;
};
