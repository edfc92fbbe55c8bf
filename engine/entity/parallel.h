// Calls a function for each entity, on several threads at once.
#pragma once
#include <algorithm>
#include <exception>
#include <future>
#include <vector>

#include "engine/entity/context.h"

// Returns when all steps are done. A step may write only to its own entity, with Write<X>(), and may not read what
// other steps write. An error ends the steps of its thread; the first error is thrown at the end.
template <class Ctx, class F>
void EachOnThreads(const GroupOf<Ctx>& group, int threads, const F& step) {
  const auto all = group.Copy();
  const std::size_t slice = (all.size() + threads - 1) / threads;
  std::vector<std::future<void>> jobs;
  for (std::size_t from = 0; from < all.size(); from += slice) {
    jobs.push_back(std::async(std::launch::async, [&all, &step, from, to = std::min(from + slice, all.size())] {
      for (std::size_t i = from; i < to; ++i) step(*all[i]);
    }));
  }
  for (auto& job : jobs) job.wait();
  for (auto& job : jobs) job.get();
}
