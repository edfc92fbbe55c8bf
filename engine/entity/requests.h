// Requests say what is to happen; a system makes it happen when its turn comes. A feature declares the record in its own
// header, and whoever includes that header sends it: `requests_.Send(MergeUnit{origin, target})`.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/type_name.h"

struct AnySent {
  virtual ~AnySent() = default;
  bool refused = false;
  // No later system meets this request.
  void Refuse() { refused = true; }
};
template <class T>
struct Sent : AnySent {
  explicit Sent(T&& value) : value(std::move(value)) {}
  T value;
};

class Requests {
  struct Queue;

 public:
  Requests();
  ~Requests();

  template <class T>
  void Send(T request) {
    static_assert(alignof(Sent<T>) <= __STDCPP_DEFAULT_NEW_ALIGNMENT__);
    Queue& queue = Of(IdOf<T>());
    Add(queue, new (Memory(queue, sizeof(Sent<T>))) Sent<T>(std::move(request)));
  }
  // Drops what every system has seen. Part of the cleanup at a frame's end.
  void Sweep();
  // Drops everything, seen or not.
  void Clear();

  // One system's place among the requests of one type. It sees what was sent since its last run, also earlier in the same
  // frame, and nothing older than itself.
  class Reader {
   public:
    Reader(Requests& requests, TypeId type);
    Reader(const Reader&) = delete;
    ~Reader();

    // How many were sent since the last run: zero for an idle system.
    const std::uint32_t& Waiting() const { return waiting_; }
    // An error ends this request and no other. A check that fails refuses it.
    void Each(std::string_view place, const std::function<void(AnySent&)>& act);
    // One call for all, or none when there are none left. An error refuses them all.
    void Batch(std::string_view place, const std::function<void(const std::vector<AnySent*>&)>& act);

   private:
    friend class Requests;
    void Take();
    Queue& queue_;
    std::uint64_t next_;
    std::uint32_t waiting_ = 0;
    std::vector<AnySent*> now_;
  };

 private:
  Queue& Of(TypeId type);
  static void* Memory(Queue& queue, std::size_t size);
  static void Add(Queue& queue, AnySent* sent);
  std::unordered_map<TypeId, std::unique_ptr<Queue>> queues_;
  bool idle_ = true;
};
