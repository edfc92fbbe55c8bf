#include "server/captcha.h"

#include <cmath>

#include "engine/record/describe.h"
#include "game/captcha/captcha.h"
#include "server/lootboxes.h"
#include "server/png.h"

struct CaptchaState {
  std::int64_t since = 0, blocked = 0;  // when the hour that is counted and the block began, ms
  int opened = 0, wrong = 0;
  float answer = -1;  // to the last puzzle; -1: the player has answered it
};
RECORD(CaptchaState, since, blocked, opened, wrong, answer)

namespace {
constexpr const char* kCaptcha = "captcha";
constexpr std::int64_t kMinuteMs = 60'000;
constexpr float kNear = 0.02f;  // how far the piece may lie from its place, as thumbs are not exact

const CaptchaSettingVo& Settings() {
  static const Table<CaptchaSettingVo> settings;
  return *settings;
}
bool IsBlocked(const Player& player, const CaptchaState& state) {
  return !player.HavePassed(Settings().BlockMinutes * kMinuteMs, state.blocked);
}

const Answer<GetCaptcha> kPictures = [](Player& player, const GetCaptcha&) -> CaptchaImagesValue {
  auto state = player.Get<CaptchaState>(kCaptcha);
  const Puzzle puzzle = DrawPuzzle(player.Chance());
  state.answer = puzzle.answer;
  player.Set(kCaptcha, state);
  return {puzzle.picture, puzzle.piece};
};

const Answer<SendCaptchaAnswer> kAnswer = [](Player& player, const SendCaptchaAnswer& ask) -> CaptchaAnswerValue {
  auto state = player.Get<CaptchaState>(kCaptcha);
  if (IsBlocked(player, state)) return {ECaptchaAnswer::Blocked};
  const float answer = std::exchange(state.answer, -1.f);
  CaptchaAnswerValue value;
  if (answer >= 0 && std::abs(ask.value - answer) <= kNear) {
    value.Answer = ECaptchaAnswer::Passed;
    state = {.since = player.NowMs()};
  } else if (++state.wrong >= Settings().Tries) {
    value.Answer = ECaptchaAnswer::Blocked;
    state.wrong = 0;
    state.blocked = player.NowMs();
    DelayFreeLootboxes(player);
  }
  player.Set(kCaptcha, state);
  return value;
};

// --- the picture: hills in the sun, cut from paper. It is as high as 1, and twice as wide.

constexpr int kHeight = 320, kWidth = 2 * kHeight;
constexpr float kHalf = 0.13f, kReach = 1.6f * kHalf;  // half the width of the piece, without its knob and with it

struct Paint {
  float red = 0, green = 0, blue = 0, alpha = 1;
  Paint Mixed(const Paint& other, float share) const {
    const auto mix = [share](float a, float b) { return a + (b - a) * share; };
    return {mix(red, other.red), mix(green, other.green), mix(blue, other.blue), mix(alpha, other.alpha)};
  }
};
constexpr Paint Hex(int colour) {
  return {static_cast<float>(colour >> 16), static_cast<float>(colour >> 8 & 255), static_cast<float>(colour & 255)};
}
constexpr Paint kSky = Hex(0xa9d3df), kInk = Hex(0x22304a), kPaper = Hex(0xfbf5e7);
constexpr Paint kHills[] = {Hex(0x86bccb), Hex(0x3d7ea6), Hex(0x8fb972), Hex(0x729c57)};
constexpr Paint kDots[] = {Hex(0xe5533d), Hex(0xf6bd41), Hex(0xfbf5e7), Hex(0x7b5b8f), Hex(0xf2b5a7)};

class Landscape {
 public:
  explicit Landscape(Random& chance) {
    const auto between = [&chance](float least, float most) { return least + (most - least) * chance.Share(); };
    for (int i = 0; i < 40; ++i) {
      dots_.push_back(
          {between(0, 2), between(0, 1), between(0.015f, i < 8 ? 0.1f : 0.04f), kDots[chance.Below(std::size(kDots))]});
    }
    for (std::size_t i = 0; i < std::size(kHills); ++i) {
      waves_.push_back({0.3f + 0.17f * static_cast<float>(i), between(0.03f, 0.1f), between(2, 6), between(0, 6)});
    }
  }
  Paint At(float x, float y) const {
    Paint paint = kSky;
    for (std::size_t i = 0; i < waves_.size(); ++i) {
      const Wave& wave = waves_[i];
      if (y > wave.top + wave.height * std::sin(wave.width * x + wave.from)) paint = kHills[i];
    }
    for (const Dot& dot : dots_) {
      const float right = x - dot.x, down = y - dot.y;
      if (right * right + down * down < dot.size * dot.size) paint = dot.paint;
    }
    return paint;
  }

 private:
  struct Dot {
    float x, y, size;
    Paint paint;
  };
  struct Wave {
    float top, height, width, from;
  };
  std::vector<Dot> dots_;
  std::vector<Wave> waves_;
};

// The distance to the edge of the piece, negative inside it.
float ToEdge(float x, float y) {
  const float square = std::max(std::abs(x), std::abs(y)) - kHalf;
  const float knob = std::hypot(x - 1.2f * kHalf, y) - 0.4f * kHalf;
  const float hollow = 0.4f * kHalf - std::hypot(x, y + 0.8f * kHalf);
  return std::max(std::min(square, knob), hollow);
}

// Each pixel is the mean of four, so that edges are smooth.
template <class F>
std::string Draw(int width, F at) {
  std::vector<Pixel> pixels;
  for (int i = 0; i < width * kHeight; ++i) {
    Paint sum{0, 0, 0, 0};
    for (const auto& [right, down] : {std::pair{0.25f, 0.25f}, {0.75f, 0.25f}, {0.25f, 0.75f}, {0.75f, 0.75f}}) {
      const Paint one =
          at((static_cast<float>(i % width) + right) / kHeight, (static_cast<float>(i / width) + down) / kHeight);
      sum = {sum.red + one.red * one.alpha, sum.green + one.green * one.alpha, sum.blue + one.blue * one.alpha,
             sum.alpha + one.alpha};
    }
    const auto byte = [](float value) { return static_cast<std::uint8_t>(std::lround(value)); };
    const float parts = std::max(sum.alpha, 1.f);
    pixels.push_back(
        {byte(sum.red / parts), byte(sum.green / parts), byte(sum.blue / parts), byte(sum.alpha * 255 / 4)});
  }
  return Base64(Png(width, pixels));
}
}  // namespace

Puzzle DrawPuzzle(Random& chance) {
  const Landscape land(chance);
  const float x = 0.6f + 1.15f * chance.Share(), y = 0.25f + 0.5f * chance.Share();
  const auto picture = [&](float at_x, float at_y) {
    const Paint paint = land.At(at_x, at_y);
    return ToEdge(at_x - x, at_y - y) < 0 ? paint.Mixed(kInk, 0.7f) : paint;
  };
  const auto piece = [&](float at_x, float at_y) {
    const float edge = ToEdge(at_x - kReach, at_y - y);
    if (edge > 0) return Paint{0, 0, 0, 0};
    return edge > -0.016f ? kPaper : land.At(at_x - kReach + x, at_y);
  };
  return {Draw(kWidth, picture), Draw(static_cast<int>(2 * kReach * kHeight), piece), x / 2};
}

void CountOpening(Player& player) {
  auto state = player.Get<CaptchaState>(kCaptcha);
  if (IsBlocked(player, state)) throw Refusal{ErrorCode::CaptchaBlocked};
  if (player.HavePassed(60 * kMinuteMs, state.since)) {
    state.since = player.NowMs();
    state.opened = 0;
    state.wrong = 0;
  }
  if (state.opened >= Settings().OpeningsAnHour) throw Refusal{ErrorCode::CaptchaIsNotDone};
  ++state.opened;
  player.Set(kCaptcha, state);
}
