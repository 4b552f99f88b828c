#pragma once

#include <array>
#include <memory>
#include <random>
#include <vector>

#include "music/Instrument.h"
#include "music/Room.h"
#include "music/Score.h"

// Plays a piece again and again.
class Orchestra {
 public:
  explicit Orchestra(Score piece, size_t firstSection = 0);

  void Play(float* into, int count);  // adds the next samples
  size_t Section() const { return section; }

 private:
  struct Player {
    std::unique_ptr<Instrument> instrument;
    size_t nextNote = 0;
    float beatsLate = 0;  // when he begins it, since nobody plays like a clock
  };
  void Begin(size_t newSection);
  void PlayNextSamples();
  float Tempo() const;
  float SectionEnd() const;
  void BeginNotes(Player& player, const std::vector<Score::Note>& notes);

  const Score score;
  std::vector<Player> players;  // one for each part
  size_t section = 0;
  double beat = 0;  // it grows by tiny steps
  std::minstd_rand random;
  Room room;
  Softener average{15};             // of the wave, around which it swings
  std::array<float, 32> samples{};  // the next ones
  size_t samplesTaken = samples.size();
};
