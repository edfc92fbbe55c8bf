// A number and what modifies it: amount * multiply + add - sub. Units carry their speed and profit in this form.
#pragma once
#include "engine/number/big_decimal.h"

class Operation {
 public:
  Operation() = default;
  explicit Operation(BigDecimal amount) : Operation(0, 0, 1, std::move(amount)) {}
  Operation(BigDecimal add, BigDecimal sub, BigDecimal multiply, BigDecimal amount)
      : add_(std::move(add)),
        sub_(std::move(sub)),
        multiply_(std::move(multiply)),
        amount_(std::move(amount)),
        value_(amount_ * multiply_ + (add_ - sub_)) {}

  const BigDecimal& Add() const { return add_; }
  const BigDecimal& Sub() const { return sub_; }
  const BigDecimal& Multiply() const { return multiply_; }
  const BigDecimal& Amount() const { return amount_; }
  const BigDecimal& Value() const { return value_; }

  // Multipliers are 1 plus a bonus, and a sum adds the bonuses: 1.1 and 1.2 make 1.3.
  friend Operation operator+(const Operation& a, const Operation& b);
  // Takes bonuses back. Only the multiplier can fall below 0.
  friend Operation operator-(const Operation& a, const Operation& b);
  // Multiplies each part with the same part of the other.
  friend Operation operator*(const Operation& a, const Operation& b);

 private:
  BigDecimal add_ = 0, sub_ = 0, multiply_ = 1, amount_ = 0, value_ = 0;
};

// {"amount":5,"multiply":1,...}: missing parts have no effect.
void ReadValue(const Json& json, Operation& value);
void WriteValue(std::string& out, const Operation& value);

struct UnitParameters {
  Operation Speed;   // of a lap's distance, in a second
  Operation Profit;  // for each lap
};
