#pragma once

#include <memory>
#include <span>
#include <string_view>

#include "music/Score.h"

// Plays the notes of one part. It gets all of its memory when it is made.
class Instrument {
 public:
  virtual ~Instrument() = default;

  virtual void Begin(const Score::Note& note, float seconds) = 0;  // `seconds`: the note's length
  virtual void Play(std::span<float> into) = 0;                    // adds the next samples

  static bool Exists(std::string_view part);
  // Returns whether the instrument for a part has this pitch. That of a bare stroke is 0.
  static bool CanPlay(std::string_view part, float pitch);
  // Returns the instrument for a part. That for "zither-left" is a zither.
  static std::unique_ptr<Instrument> Make(std::string_view part);
};
