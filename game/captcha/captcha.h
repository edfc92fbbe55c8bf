// The captcha, a test for robots. The server refuses a request with ErrorCode::CaptchaIsNotDone until the player has
// solved a puzzle. The caller passes what to do after that:
//
//   if (captcha_.Stops(opened.Status, [this] { Open(...); })) return;
#pragma once
#include "engine/record/table.h"
#include "game/captcha/requests.h"
#include "game/core/net/web_sockets.h"

struct CaptchaSettingVo {
  int OpeningsAnHour = 60;  // parcels that can be opened without a captcha
  int Tries = 3;            // wrong answers until the player is blocked
  int BlockMinutes = 15;
};

// The player gave too many wrong answers. The server may have taken something away, so listeners ask it again.
struct SignalCaptchaBlocked {};

class CaptchaManager {
 public:
  // Whether the request was refused because of the captcha. Opens the puzzle, or tells a blocked player to wait. Runs
  // `action` after a right answer; of several refused actions, only the last one.
  bool Stops(ErrorCode status, std::function<void()> action);
  void SendCaptchaAnswerValue(float value);

 private:
  void Block();
  SignalBus& signals_ = use;
  WebSockets& server_ = use;
  std::function<void()> action_;
  Listening answer_;
};
