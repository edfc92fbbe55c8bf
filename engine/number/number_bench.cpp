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
