// The captcha, a test for robots. Where the server wants to see a person first, it refuses with ErrorCode::CaptchaIsNotDone,
// and whoever has asked says what is to be done afterwards:
//
//   if (captcha_.Stops(opened.Status, [this] { Open(...); })) return;
#pragma once
#include "engine/record/table.h"
#include "game/captcha/requests.h"
#include "game/core/net/web_sockets.h"

struct CaptchaSettingVo {
  int OpeningsAnHour = 60;  // so many parcels without a question
  int Tries = 3;            // then the player has to wait
  int BlockMinutes = 15;
};

// After too many wrong answers. What the player has on the server may be less than before.
struct SignalCaptchaBlocked {};

class CaptchaManager {
 public:
  // Whether it was refused for want of an answer. The puzzle opens, or the player hears that they have to wait. Who solves
  // it goes on with `action`; of several, only the last one is done.
  bool Stops(ErrorCode status, std::function<void()> action);
  void SendCaptchaAnswerValue(float value);

 private:
  void Block();
  SignalBus& signals_ = use;
  WebSockets& server_ = use;
  std::function<void()> action_;
  Listening answer_;
};
