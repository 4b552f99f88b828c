#include "music/Zither.h"

#include <algorithm>

namespace {

constexpr float rate = Sounds::rate;
constexpr float secondsBetweenRepeats = 0.085f;  // in a tremolo

}  // namespace

// Plucks the string for a note of this length. From then on, a wave runs along the string and back,
// once for each of its swings. Each time, it becomes a little softer and duller.
void Zither::String::Pluck(const Score::Note& value, float seconds) {
  note = value;
  wave.fill(0);
  dullWave = age = 0;
  loudness = 1;
  isDamped = false;
  samplesPulled = 0;
  // A strong pull is brighter: this is the pitch up to which it has all tones, in hertz.
  finger = Softener(1100 * std::exp2(2.2f * note.strength));
  // Low strings ring longer: one of 293 hertz for 9 seconds. But after short notes, as in a quick
  // run, the hand soon lies on the strings.
  const float untilFaded = 9 * std::pow(293 / note.pitch, 0.4f);
  const float untilHand = 0.6f + 6 * seconds;
  secondsToRing = std::min(untilFaded, untilHand);
  // Until then, the wave comes back so many times, and a thousandth of its height is left.
  const float returns = note.pitch * secondsToRing;
  keptEachTime = std::pow(0.001f, 1 / returns);
  // Low strings lose more of their high tones each time. The lowest string has 73 hertz.
  dullness = std::min(0.45f * std::pow(73 / note.pitch, 0.75f), 0.5f);
  length = LengthNow();
}

// Returns how many samples the wave needs to run along the string and back, for the pitch that the
// string has now. The player can change the pitch after the pluck, by pressing the string.
float Zither::String::LengthNow() const {
  using enum Score::Ornament;
  // How much higher the string is than its note, in hundredths of a semitone. At first, it is a
  // little too high, since the finger has stretched it.
  float cents = 6 * note.strength * std::exp(-age / 0.06f);
  const float restOfSlide = 200 * (1 - Rise(age, /*begin=*/0.06f, /*end=*/0.24f));  // a whole tone
  if (note.ornament == SlideUp) cents -= restOfSlide;
  if (note.ornament == SlideDown) cents += restOfSlide;
  if (note.ornament == Vibrato) {
    const float strength = 22 * Rise(age, /*begin=*/0.15f, /*end=*/0.6f);
    constexpr float wavesPerSecond = 5.2f;
    cents += strength * std::sin(wholeTurn * wavesPerSecond * age);
  }
  // The filter that makes the wave duller also delays it by so many samples. So its way along the
  // string must be shorter.
  const float turn = wholeTurn * note.pitch / rate;  // in a sample
  const float delayOfDullness =
      std::atan(dullness * std::sin(turn) / (1 - dullness * std::cos(turn))) / turn;
  const float pitch = note.pitch * std::exp2(cents / 1200);
  return rate / pitch - delayOfDullness;
}

// Returns the next sample of the push that the finger gives to the string. It lasts as long as one
// wave: a short part above 0, and a longer one below it. The nail also scratches a little.
float Zither::String::Pull() {
  constexpr float place = 0.21f;  // where the finger plucks, as a part of the string's length
  constexpr int waveOfScratch = 160, untilStill = 200;  // in samples
  const int wholeWave = static_cast<int>(rate / note.pitch);
  // `finger` softens the push, which therefore ends a little later.
  const bool isOver = samplesPulled > std::max(wholeWave, waveOfScratch) + untilStill;
  if (isOver) return 0;
  const auto time = static_cast<float>(samplesPulled);  // in samples, since the push began
  ++samplesPulled;
  float push = 0;
  if (time < place * wholeWave)
    push = 1 - place;
  else if (time < wholeWave)
    push = -place;  // Both parts together are 0. Otherwise, the string would stay bent.
  const float scratch = 0.25f * noise.Next() * std::max(1 - time / waveOfScratch, 0.0f);
  return finger.Next((push + scratch) * note.strength);
}

// Returns the part of the wave that comes back now. It began its way `length` samples ago. That is
// a time between two samples. So this puts a curve through the four nearest ones (a cubic
// polynomial, by Lagrange's formula), and returns its value at `x`: 0 is the sample `whole`, and 1
// the one before it.
float Zither::String::Returning() const {
  const auto whole = static_cast<unsigned>(length);
  const float x = length - static_cast<float>(whole);
  return Earlier(whole - 1) * -x * (x - 1) * (x - 2) / 6 +
         Earlier(whole) * (x + 1) * (x - 1) * (x - 2) / 2 -
         Earlier(whole + 1) * (x + 1) * x * (x - 2) / 2 +
         Earlier(whole + 2) * (x + 1) * x * (x - 1) / 6;
}

// Adds the next samples of a string, along which a wave runs. When it comes back, it becomes a
// little duller and softer, and runs along the string again.
void Zither::String::Play(std::span<float> into) {
  constexpr float secondsToDamp = 0.04f, fading = 1 / (secondsToDamp * rate);
  const auto count = static_cast<float>(into.size());
  age += count / rate;
  const float lengthStep = (LengthNow() - length) / count;  // reaches the new length smoothly
  for (float& sample : into) {
    length += lengthStep;
    // `dullWave` follows the wave, but without its sharp corners.
    dullWave += (Returning() - dullWave) * (1 - dullness);
    const float now = dullWave * keptEachTime + Pull();  // The finger may still push the string.
    wave[position % wave.size()] = now;  // This will come back after `length` samples.
    ++position;
    sample += now * loudness;
    if (isDamped) loudness = std::max(loudness - fading, 0.0f);
  }
  if (age > secondsToRing) Damp();
}

void Zither::Begin(const Score::Note& note, float seconds) {
  Pluck(note, seconds);
  repeatedNote = note;
  secondsOfTremolo =
      note.ornament == Score::Ornament::Tremolo ? seconds - secondsBetweenRepeats : 0;
  secondsToRepeat = secondsBetweenRepeats;
}

// Plucks one of the silent strings, while others still ring. Those with the same pitch are damped,
// as on a real zither, where they are the same string. Of the others, at most twelve go on ringing,
// so that there are always silent ones.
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

// Adds the next samples: the sound of all strings, and that of the wooden body, which swings with
// them. In a tremolo, the same note is plucked again and again.
void Zither::Play(std::span<float> into) {
  const float seconds = static_cast<float>(into.size()) / rate;
  secondsOfTremolo -= seconds;  // above 0 only within a tremolo
  secondsToRepeat -= seconds;
  const bool isRepeated = secondsOfTremolo > 0 && secondsToRepeat <= 0;
  if (isRepeated) {
    secondsToRepeat += secondsBetweenRepeats;
    Pluck(repeatedNote, secondsOfTremolo);
  }
  if (std::ranges::none_of(strings, &String::Rings)) return;
  constexpr float volume = 1.3f;
  std::array<float, 64> room{};  // for all samples of one call, which are fewer
  const std::span<float> ofStrings = std::span(room).first(into.size());
  for (String& string : strings)
    if (string.Rings()) string.Play(ofStrings);
  for (size_t i = 0; i < into.size(); ++i) {
    float sample = ofStrings[i];
    for (Scatter& scatter : board) sample = scatter.Next(sample);  // breaks it up into small echoes
    for (Resonance& resonance : body) sample += resonance.Next(ofStrings[i]);
    into[i] += sample * volume;
  }
}
