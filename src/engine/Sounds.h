#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/Component.h"

// Mixes all that sounds. Without a window, or on a device without a speaker, time passes in
// silence.
class Sounds {
 public:
  // Adds its next samples to the others, at `rate` a second; false when it is over. It runs beside
  // the game, in a thread of its own.
  using Voice = std::function<bool(float* into, int count)>;
  // Makes a sound by name; an empty one when there is none of that name.
  using Composer = std::function<Voice(std::string_view name)>;
  static constexpr int rate = 44100;

  Sounds();
  ~Sounds();
  void SetComposer(Composer value) { composer = std::move(value); }

  // The packaged file assets/sounds/NAME.wav, else what the composer makes. It can be stopped by
  // the number that this returns.
  int Play(const std::string& name, float volume = 1, bool loops = false);
  void Stop(int number);
  bool IsPlaying(int number) const;

 private:
  struct Mixer;
  Voice Find(const std::string& name, bool loops) const;
  void OpenDevice();

  Composer composer;
  std::unique_ptr<Mixer> mixer;
  uint32_t device = 0;
  bool hasTried = false;
};

// Music or a lasting sound of an object: it is heard while the object is active.
class AudioSource final : public Component {
 public:
  std::string name;
  float volume = 1;
  bool loops = true;

  void Play();  // from its beginning
  void Stop();
  bool IsPlaying() const;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  int number = 0;
  bool isWanted = false;
};
