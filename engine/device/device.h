// What a phone gives a game beside a picture. Each class here is a device that lacks the thing: calls do nothing, and
// nothing is ever told. The desktop and the tests override what they have. Answers come on a later frame, never inside
// the call that asked. Store, advertising and sign-in are in services.h.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/signal/listening.h"

// What happens to the game from outside. It is told between two frames.
struct Lifecycle {
  Listeners<bool> paused{"pause"};   // true: it went out of sight, and may never come back
  Listeners<bool> focused{"focus"};  // false: the player looks at something else
  Listeners<> quitting{"quit"};
};

// What the game asks the phone about itself.
class Phone {
 public:
  virtual ~Phone() = default;
  virtual std::string Language() const { return "en-US"; }  // that the player has chosen for the phone
  virtual bool IsOnline() const { return true; }            // whether there is a network at all
  virtual std::string Package() const { return "com.velmora.game"; }
  // Keeps the text for the player to paste it into another app.
  virtual void Copy(std::string_view /*text*/) {}
  // What the link said that the player installed the game from.
  virtual std::string InstallReferrer() const { return {}; }
};

// The only way out of the game to a page that somebody wrote.
class Links {
 public:
  virtual ~Links() = default;
  // Takes https and http addresses with a host. Anything else is logged, and the answer is false.
  bool Open(std::string_view address);
  // Offers the text to the player's other apps. False: the device has no such thing.
  virtual bool Share(std::string_view /*subject*/, std::string_view /*text*/) { return false; }

 protected:
  virtual void OpenPage(const std::string& /*address*/) {}
};

class Vibrator {
 public:
  virtual ~Vibrator() = default;
  virtual void Vibrate(int /*milliseconds*/) {}
};

enum class SoundGroup { Sounds, Music };

class SoundOutput {
 public:
  virtual ~SoundOutput() = default;
  // Plays a file of assets/sounds. The answer names this one playing in the calls below.
  virtual int Play(std::string_view /*file*/, SoundGroup, bool /*loop*/) { return 0; }
  virtual void Stop(int /*playing*/) {}
  // A loop ends with its present round.
  virtual void StopLoop(int /*playing*/) {}
  // 0 is as recorded, -80 is silence.
  virtual void SetVolume(SoundGroup, float /*decibels*/) {}
  virtual double Seconds(std::string_view /*file*/) { return 0; }
};

// Reminders that appear while the player is away.
class Notifications {
 public:
  enum class Status { None = 0, Scheduled = 1, Delivered = 2 };
  struct Notice {
    int id = 0;  // there is one of each at most
    std::string title, text;
    std::string carries;  // see OpenedWith
    std::int64_t utc_ms = 0;
  };
  virtual ~Notifications() = default;
  virtual void Schedule(const Notice&) {}
  virtual Status StatusOf(int /*id*/) { return Status::None; }
  virtual void Cancel(int /*id*/) {}
  virtual void CancelAll() {}
  // What the reminder carried that the player has opened the game with, once.
  virtual std::string OpenedWith() { return {}; }
};

// What a phone feels of the hand that holds it.
class MotionSensors {
 public:
  struct Acceleration {
    double x = 0, y = 0, z = 0;
  };
  struct Attitude {  // a quaternion
    double x = 0, y = 0, z = 0, w = 1;
  };
  virtual ~MotionSensors() = default;
  virtual bool AreThere() const { return false; }
  virtual void Start() {}
  virtual Acceleration GetAcceleration() const { return {}; }
  virtual Attitude GetAttitude() const { return {}; }
};
