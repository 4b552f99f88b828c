#include "music/Zither.h"

#include <algorithm>

namespace {

constexpr float rate = Sounds::rate;
constexpr float betweenRepeats = 0.085f;  // of a tremolo, in seconds

}  // namespace

// Plucks the string for a note of this length. From then on, a wave runs along the string and back,
// once for each of its swings, and loses a little each time.
void Zither::String::Pluck(const Score::Note& value, float seconds) {
  note = value;
  wave.fill(0);
  last = age = 0;
  loudness = 1;
  isDamped = false;
  pulled = 0;
  // A strong pull is brighter.
  finger = Softener(1100 * std::exp2(2.2f * note.strength));
  // Low strings ring longer: one of 293 hertz for 9 seconds. In a quick run, the hand lies on them.
  ringsFor = std::min(9 * std::pow(293 / note.pitch, 0.4f), 0.6f + 6 * seconds);
  constexpr float leftAtEnd = 0.001f;  // of the wave's height, when the string falls silent
  kept = std::pow(leftAtEnd, 1 / (note.pitch * ringsFor));
  // But their high partials fade sooner than those of short strings. The lowest has 73 hertz.
  dullness = std::min(0.45f * std::pow(73 / note.pitch, 0.75f), 0.5f);
  length = LengthNow();
}

// Returns the length of the wave for the pitch that the string has now. The left hand presses the
// string behind the bridge, which makes it higher.
float Zither::String::LengthNow() const {
  using enum Score::Ornament;
  // How much higher it is than the note, in hundredths of a semitone. The pull itself stretches it.
  float cents = 6 * note.strength * std::exp(-age / 0.06f);
  const float restOfSlide = 200 * (1 - Rise(age, /*begin=*/0.06f, /*end=*/0.24f));  // a whole tone
  if (note.ornament == SlideUp) cents -= restOfSlide;
  if (note.ornament == SlideDown) cents += restOfSlide;
  if (note.ornament == Vibrato)
    cents += 22 * Rise(age, 0.15f, 0.6f) * std::sin(wholeTurn * 5.2f * age);
  // Making the wave duller also delays it, so its way must be shorter.
  const float turn = wholeTurn * note.pitch / rate;
  const float delayOfDullness =
      std::atan(dullness * std::sin(turn) / (1 - dullness * std::cos(turn))) / turn;
  return rate / (note.pitch * std::exp2(cents / 1200)) - delayOfDullness;
}

// Returns the next sample of what the finger does. It gives the wave its first form: the nearer to
// the end of the string it plucks, the shorter is the pulse. The nail also scratches a little.
float Zither::String::Pull() {
  constexpr float place = 0.21f, scratching = 0.25f;
  constexpr int scratch = 160, release = 200;  // in samples
  const int period = static_cast<int>(rate / note.pitch);
  if (pulled > std::max(period, scratch) + release) return 0;
  const auto time = static_cast<float>(pulled++);
  const float pulse = time < place * period ? 1 - place : time < period ? -place : 0;
  const float scratched = scratching * noise.Next() * std::max(1 - time / scratch, 0.0f);
  return finger.Next((pulse + scratched) * note.strength);
}

// Returns what the wave was one length ago. That is between two samples, so it lies on a curve
// through the four nearest ones.
float Zither::String::Returning() const {
  const auto whole = static_cast<unsigned>(length);
  const float x = length - static_cast<float>(whole);
  return Earlier(whole - 1) * -x * (x - 1) * (x - 2) / 6 +
         Earlier(whole) * (x + 1) * (x - 1) * (x - 2) / 2 -
         Earlier(whole + 1) * (x + 1) * x * (x - 2) / 2 +
         Earlier(whole + 2) * (x + 1) * x * (x - 1) / 6;
}

// Adds the next samples. The wave that comes back is a little duller and softer, and runs on.
void Zither::String::Play(std::span<float> into) {
  constexpr float secondsToDamp = 0.04f, fading = 1 / (secondsToDamp * rate);
  age += static_cast<float>(into.size()) / rate;
  const float lengthStep = (LengthNow() - length) / static_cast<float>(into.size());
  for (float& sample : into) {
    length += lengthStep;
    last += (Returning() - last) * (1 - dullness);
    const float now = last * kept + Pull();
    wave[at++ % wave.size()] = now;
    sample += now * loudness;
    if (isDamped) loudness = std::max(loudness - fading, 0.0f);
  }
  if (age > ringsFor) Damp();
}

void Zither::Begin(const Score::Note& note, float seconds) {
  Pluck(note, seconds);
  repeated = note;
  repeatsFor = note.ornament == Score::Ornament::Tremolo ? seconds - betweenRepeats : 0;
  untilRepeated = betweenRepeats;
}

// Plucks a silent string. Others than the last ones, and those with the same pitch, are damped, so
// that there is always a silent one.
void Zither::Pluck(const Score::Note& note, float seconds) {
  constexpr int mostRinging = 12;
  String* silent = nullptr;
  String* oldest = nullptr;
  int ringing = 0;
  for (String& string : strings) {
    if (!string.Rings()) {
      silent = &string;
    } else if (string.Pitch() == note.pitch) {
      string.Damp();
    } else if (!string.IsDamped()) {
      ++ringing;
      if (!oldest || string.Age() > oldest->Age()) oldest = &string;
    }
  }
  if (ringing >= mostRinging) oldest->Damp();
  if (silent) silent->Pluck(note, seconds);
}

// Adds the next samples. In a tremolo, the same note is plucked again and again.
void Zither::Play(std::span<float> into) {
  const float seconds = static_cast<float>(into.size()) / rate;
  repeatsFor -= seconds;
  untilRepeated -= seconds;
  if (repeatsFor > 0 && untilRepeated <= 0) {
    untilRepeated += betweenRepeats;
    Pluck(repeated, repeatsFor);
  }
  if (std::ranges::none_of(strings, &String::Rings)) return;
  constexpr float volume = 1.3f;
  std::array<float, 64> sum{};  // has room for all samples of one call
  const std::span<float> wood = std::span(sum).first(into.size());
  for (String& string : strings)
    if (string.Rings()) string.Play(wood);
  for (size_t i = 0; i < into.size(); ++i) {
    float sample = wood[i];
    for (Scatter& scatter : board) sample = scatter.Next(sample);
    for (Resonance& resonance : body) sample += resonance.Next(wood[i]);
    into[i] += sample * volume;
  }
}
