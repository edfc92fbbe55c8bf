#include <benchmark/benchmark.h>

#include "engine/number/short_display.h"

static void ShortDisplayOf300Digits(benchmark::State& state) {
  const BigInteger amount = BigInteger::PowerOfTen(299) * 7;
  for (auto _ : state) benchmark::DoNotOptimize(SIUtils::GetValueWithSuffix(amount));
}
BENCHMARK(ShortDisplayOf300Digits);

static void DivideBigDecimal(benchmark::State& state) {
  const BigDecimal lap = BigDecimal::Parse("2600.75"), speed(0.37f);
  for (auto _ : state) benchmark::DoNotOptimize(lap / speed);
}
BENCHMARK(DivideBigDecimal);

static void AddMoney(benchmark::State& state) {
  Decimal sum;
  const Decimal price = Decimal::Parse("0.07");
  for (auto _ : state) benchmark::DoNotOptimize(sum += price);
}
BENCHMARK(AddMoney);

static void DivideMoney(benchmark::State& state) {
  const Decimal amount = Decimal::Parse("100.00"), parts = 7;
  for (auto _ : state) benchmark::DoNotOptimize(amount / parts);
}
BENCHMARK(DivideMoney);

// The calculation that the game makes for every unit on the runway in every frame.
static void LapTime(benchmark::State& state) {
  const BigDecimal lap = 100, speed(1.37f);
  for (auto _ : state) benchmark::DoNotOptimize((lap / speed).ToDouble());
}
BENCHMARK(LapTime);
