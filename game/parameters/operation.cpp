#include "game/parameters/operation.h"

#include "engine/record/describe.h"

RECORD(UnitParameters, Speed, Profit)

const BigDecimal& Operation::Value() const {
  if (std::exchange(changed_, false)) value_ = amount_ * multiply_ + (add_ - sub_);
  return value_;
}

Operation operator+(const Operation& a, const Operation& b) {
  return {a.add_ + b.add_, a.sub_ + b.sub_, a.multiply_ + b.multiply_ - 1, a.amount_ + b.amount_};
}

Operation operator-(const Operation& a, const Operation& b) {
  const auto left = [](const BigDecimal& from, const BigDecimal& take) {
    BigDecimal rest = from - take;
    return rest.Sign() < 0 ? BigDecimal(0) : rest;
  };
  return {left(a.add_, b.add_), left(a.sub_, b.sub_), 1 + a.multiply_ - b.multiply_, left(a.amount_, b.amount_)};
}

Operation operator*(const Operation& a, const Operation& b) {
  return {a.add_ * b.add_, a.sub_ * b.sub_, a.multiply_ * b.multiply_, a.amount_ * b.amount_};
}

void ReadValue(const Json& json, Operation& value) {
  value = Operation();
  for (const auto& [name, part] : {std::pair("add", &value.add_), {"sub", &value.sub_}, {"multiply", &value.multiply_}, {"amount", &value.amount_}}) {
    if (const Json given = json[name]) json::At(name, [&] { ReadValue(given, *part); });
  }
}

void WriteValue(std::string& out, const Operation& value) {
  out += "{\"add\":";
  WriteValue(out, value.add_);
  out += ",\"sub\":";
  WriteValue(out, value.sub_);
  out += ",\"multiply\":";
  WriteValue(out, value.multiply_);
  out += ",\"amount\":";
  WriteValue(out, value.amount_);
  out += '}';
}
