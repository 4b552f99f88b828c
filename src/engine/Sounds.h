#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/Component.h"

// Plays and mixes all sounds. Without a speaker it works silently.
class Sounds {
 public:
  // Adds a sound's next samples to those in `into`, in another thread. Returns false at its end.
  using Voice = std::function<bool(float* into, int count)>;
  // Returns the Voice of the sound with this name, or an empty Voice if there is no such sound.
  using Composer = std::function<Voice(std::string_view name)>;
  static constexpr int rate = 44100;

  Sounds();
  ~Sounds();
  void SetComposer(Composer value) { composer = std::move(value); }

  // Returns a number for Stop and IsPlaying, or 0 when nothing is played.
  int Play(const std::string& name, float volume = 1, bool loops = false);
  void Stop(int number);
  bool IsPlaying(int number) const;
  void Advance(float seconds);  // closes the sound device after a silence

 private:
  struct Mixer;
  Voice Find(const std::string& name, bool loops) const;
  void OpenDevice();
  void CloseDevice();

  Composer composer;
  std::unique_ptr<Mixer> mixer;
  uint32_t device = 0;
  bool hasTriedToOpen = false;
};

// Plays music or another long sound while its object is active.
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
