/*
 * Turns the name of a part into an instrument. A fixed table links each name to a function that
 * makes the instrument and to the pitches it can play, and the three public functions all look
 * there through MakerOf(). Exists() must come first for a name that may be unknown, since
 * CanPlay() and Make() follow the pointer without a check. The kinds are constants that last as
 * long as the program, because the makers and the flutes refer to them instead of copying them.
 */
#include "music/Instrument.h"

#include <functional>
#include <map>

#include "music/Fiddle.h"
#include "music/Flute.h"
#include "music/Percussion.h"
#include "music/Zither.h"

namespace {

// Its lowest partial is by far the strongest, and its breath is about four times as loud as that
// of the dizi.
constexpr Flute::Kind xiao{
    .partials = {1, 0.32f, 0.2f, 0.06f, 0.04f, 0.015f, 0.01f, 0.005f},
    .breath = 0.25f,
    .manner = {
        .swelling = 7, .gliding = 14, .trembling = 7, .waving = 0.1f, .wavesPerSecond = 4.7f}};
// A thin membrane on one of its holes makes it bright.
constexpr Flute::Kind dizi{
    .partials = {0.8f, 0.7f, 0.5f, 0.42f, 0.3f, 0.24f, 0.16f, 0.1f},
    .breath = 0.06f,
    .manner = {
        .swelling = 11, .gliding = 20, .trembling = 9, .waving = 0.12f, .wavesPerSecond = 5.4f}};

// A skin over a barrel or a cup: its tones don't fit together.
constexpr Percussion::Kind drum{.pitch = 78,
                                .fall = 0.4f,
                                .knock = 2.5f,
                                .knockPitch = 1100,
                                .tones = {{{1, 1.1f, 0.9f},
                                           {1.5f, 0.7f, 0.7f},
                                           {1.98f, 0.5f, 0.5f},
                                           {2.44f, 0.35f, 0.4f},
                                           {3.6f, 0.2f, 0.2f}}}};
// Ring() starts it at 196 * 1.25 = 245 Hz, and lets it fall towards 196. After 0.05 seconds it is
// near 214.
constexpr Percussion::Kind tomtom{
    .pitch = 196,
    .fall = 0.25f,
    .knock = 2,
    .knockPitch = 2400,
    .tones = {{{1, 0.9f, 0.4f}, {1.59f, 0.6f, 0.28f}, {2.14f, 0.4f, 0.2f}, {2.92f, 0.25f, 0.12f}}}};

// Ring() stops at the first tone with strength 0, so the tones must be listed without a gap.
constexpr Percussion::Kind woodblock{
    .pitch = 870,
    .knock = 1.6f,
    .knockPitch = 5000,
    .tones = {{{1, 1.2f, 0.12f}, {1.47f, 0.7f, 0.08f}, {2.61f, 0.4f, 0.05f}}}};

// A bowl of bronze. Two tones that are nearly the same let it breathe.
constexpr Percussion::Kind bell{.pitch = 587,
                                .knock = 0.05f,
                                .knockPitch = 5000,
                                .tones = {{{0.9998f, 1, 16},
                                           {1.0012f, 0.3f, 14},
                                           {2.76f, 0.4f, 6},
                                           {5.2f, 0.14f, 2.5f},
                                           {8.1f, 0.05f, 1}}}};

// The negative `fall` lets the pitch rise instead, from 98 * 0.97 = 95 Hz to 98.
constexpr Percussion::Kind gong{.pitch = 98,
                                .fall = -0.03f,
                                .knock = 0.1f,
                                .knockPitch = 900,
                                .tones = {{{1, 0.8f, 5},
                                           {1.41f, 0.5f, 4.4f},
                                           {1.87f, 0.5f, 4},
                                           {2.33f, 0.44f, 3.6f},
                                           {3.04f, 0.4f, 3.2f},
                                           {3.71f, 0.32f, 2.7f},
                                           {4.63f, 0.26f, 2.2f},
                                           {5.9f, 0.2f, 1.7f},
                                           {7.3f, 0.14f, 1.2f},
                                           {9.7f, 0.1f, 0.9f}}}};

struct Maker {
  std::function<std::unique_ptr<Instrument>()> make;
  // The pitches that it can play, in hertz. What is struck can have any, or that of its kind.
  float lowest = 0, highest = 20000;
};

// Returns the maker of the instrument for a part, or nullptr.
const Maker* MakerOf(std::string_view part) {
  // Catches `kind` by reference, so it must get one of the constants above and not a temporary.
  const auto strikes = [](const Percussion::Kind& kind) -> Maker {
    return {[&kind] { return std::make_unique<Percussion>(kind); }};
  };
  // Built at the first call and then kept, so the pointers that MakerOf() returns stay valid.
  static const std::map<std::string_view, Maker> makers = {
      {"zither", {[] { return std::make_unique<Zither>(); }, 50, 2000}},
      {"fiddle", {[] { return std::make_unique<Fiddle>(); }, 290, 1200}},
      {"xiao", {[] { return std::make_unique<Flute>(xiao); }, 290, 1400}},
      {"dizi", {[] { return std::make_unique<Flute>(dizi); }, 390, 2000}},
      {"drum", strikes(drum)},
      {"tomtom", strikes(tomtom)},
      {"woodblock", strikes(woodblock)},
      {"bell", strikes(bell)},
      {"gong", strikes(gong)}};
  // Without a dash, find() returns npos and the whole name is looked up. "drum-low-2" becomes
  // "drum".
  const auto maker = makers.find(part.substr(0, part.find('-')));
  return maker == makers.end() ? nullptr : &maker->second;
}

}  // namespace

bool Instrument::Exists(std::string_view part) {
  return MakerOf(part) != nullptr;
}

bool Instrument::CanPlay(std::string_view part, float pitch) {
  const Maker& maker = *MakerOf(part);
  // Both limits belong to the range. A bare stroke, with pitch 0, passes for what is struck, but
  // not for the zither, the fiddle or the flutes.
  return pitch >= maker.lowest && pitch <= maker.highest;
}

std::unique_ptr<Instrument> Instrument::Make(std::string_view part) {
  return MakerOf(part)->make();
}
