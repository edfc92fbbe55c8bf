// A phase of an animation: a number that the logic runs from 0 to 1, and that the view's .qml paints. So it can be sped
// up, skipped and tested, and what follows it comes neither too early nor too late.
//
//   struct ParcelView : View {
//     Number drop{this, "drop"}, open{this, "open"};
//   };
//   playing_ = tweens_.Play(Sequence()
//                               .Append(Phase(view_.drop, 0.6f))
//                               .Then([this] { signals_.Fire(SignalPlaySound{"LootboxLanding"}); })
//                               .Append(Phase(view_.open, 0.9f)));
//
//   Picture { name: "parcel"; y: -400 * (1 - view.drop.value); scale: 1 + 0.3 * view.open.value }
//
// A phase that is over keeps its 1 until it is set to something else: `view_.drop = 0`.
#pragma once
#include "engine/element/element.h"
#include "engine/time/tween.h"

// Linear, so that the .qml may bend it as it needs.
inline Tween Phase(Number& number, float seconds, Ease ease = Ease::Linear) {
  return Tween(
      seconds, [&number](float share) { number = share; }, ease);
}
// Runs to `end` from the value that the number has when its turn comes.
inline Tween Glide(Number& number, float end, float seconds, Ease ease = Ease::OutQuad) {
  return Tween::To(
      end, seconds, [&number] { return number.Get(); }, [&number](float value) { number = value; }, ease);
}
