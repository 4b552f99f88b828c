#include "engine/Sounds.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <future>
#include <map>
#include <mutex>

#include "engine/Assets.h"
#include "engine/Log.h"
#include "engine/Stage.h"

namespace {

constexpr SDL_AudioSpec mixerFormat{Sounds::rate, AUDIO_F32SYS, 1, 0, 1024, 0, 0, {}, {}};
constexpr int fadeMilliseconds = 300;        // a sudden end would click
constexpr int musicFadeMilliseconds = 1500;  // the next music begins in this time

// Returns how much softer a sound becomes with each sample, if it fades out in this time.
constexpr float Fading(int milliseconds) {
  return 1000.0f / static_cast<float>(milliseconds * Sounds::rate);
}

// Returns the sample as it is, or softer if it is so loud that the device would cut it off.
float WithinLimits(float sample) {
  constexpr float free = 0.7f, rest = 1 - free;
  const float loudness = std::abs(sample);
  if (loudness <= free) return sample;
  return std::copysign(free + rest * std::tanh((loudness - free) / rest), sample);
}

// Converts a WAV file to the mixer's samples. Returns null if it is damaged.
std::shared_ptr<std::vector<float>> ReadWav(std::string_view contents) {
  SDL_AudioSpec spec{};
  Uint8* bytes = nullptr;
  Uint32 length = 0;
  SDL_RWops* reader = SDL_RWFromConstMem(contents.data(), static_cast<int>(contents.size()));
  if (!SDL_LoadWAV_RW(reader, /*freesrc=*/1, &spec, &bytes, &length)) return {};
  const std::unique_ptr<Uint8, void (*)(Uint8*)> owner(bytes, SDL_FreeWAV);
  const std::unique_ptr<SDL_AudioStream, void (*)(SDL_AudioStream*)> stream(
      SDL_NewAudioStream(spec.format, spec.channels, spec.freq, mixerFormat.format,
                         mixerFormat.channels, mixerFormat.freq),
      SDL_FreeAudioStream);
  if (!stream || SDL_AudioStreamPut(stream.get(), bytes, static_cast<int>(length)) != 0) return {};
  SDL_AudioStreamFlush(stream.get());
  auto samples =
      std::make_shared<std::vector<float>>(SDL_AudioStreamAvailable(stream.get()) / sizeof(float));
  SDL_AudioStreamGet(stream.get(), samples->data(),
                     static_cast<int>(samples->size() * sizeof(float)));
  return samples;
}

}  // namespace

// The sounds that are playing. The device calls Mix in another thread: lock `guard` to use them.
struct Sounds::Mixer {
  struct Playing {
    Voice voice;
    std::string name;
    float volume;
    float fading;  // see Fading
    bool isNew = true, isStopping = false;
  };
  void Mix(float* into, int count);
  void Hurry();
  void FreeEnded();
  bool IsPlaying() {
    const std::lock_guard lock(guard);
    return !playing.empty();
  }

  std::mutex guard;
  std::map<int, Playing> playing, ended;
  std::vector<float> own = std::vector<float>(mixerFormat.samples);  // samples of one sound
  int lastNumber = 0;
  float wrongFor = 0;      // seconds since the device should have been opened or closed
  bool hadDevice = false;  // whether a sound device has ever been opened
  // Of the sound device. It is the last member, since Mix uses the others until the device is
  // closed.
  std::future<void> closing;
};

Sounds::Sounds() : mixer(std::make_unique<Mixer>()) {}

Sounds::~Sounds() {
  if (device == 0) return;
  mixer->Hurry();
  SDL_Delay(fadeMilliseconds);  // the music of the last scene fades out
  SDL_CloseAudioDevice(device);
}

// Returns the Voice of a sound. Sounds without a file are composed by the program.
Sounds::Voice Sounds::Find(const std::string& name, bool loops) const {
  const auto file = Assets::Read("sounds/" + name + ".wav");
  const auto samples = file ? ReadWav(*file) : nullptr;
  if (!samples || samples->empty()) return composer ? composer(name) : nullptr;
  return [samples, loops, at = size_t{0}](float* into, int count) mutable {
    for (int i = 0; i < count; ++i) {
      if (at == samples->size()) {
        if (!loops) return false;
        at = 0;
      }
      into[i] += (*samples)[at++];
    }
    return true;
  };
}

int Sounds::Play(const std::string& name, float volume, bool loops) {
  OpenDevice();
  // Without a device, a sound would never end. Only music may wait until there is one.
  if (device == 0 && !loops) return 0;
  Voice voice = Find(name, loops);
  if (!voice) {
    Log::Warning("there is no sound called {}", name);
    return 0;
  }
  const std::lock_guard lock(mixer->guard);
  // Plays a sound only once if it starts several times at the same moment.
  for (auto& [number, other] : mixer->playing)
    if (!loops && other.isNew && other.name == name) {
      other.volume = std::max(other.volume, volume);
      return number;
    }
  const float fading = Fading(loops ? musicFadeMilliseconds : fadeMilliseconds);
  mixer->playing[++mixer->lastNumber] = {std::move(voice), name, volume, fading};
  return mixer->lastNumber;
}

void Sounds::Stop(int number) {
  const std::lock_guard lock(mixer->guard);
  const auto found = mixer->playing.find(number);
  if (found == mixer->playing.end()) return;
  found->second.isStopping = true;
  if (device == 0) mixer->playing.erase(found);  // without a device it would never fade out
}

bool Sounds::IsPlaying(int number) const {
  const std::lock_guard lock(mixer->guard);
  const auto found = mixer->playing.find(number);
  return found != mixer->playing.end() && !found->second.isStopping;
}

// Opens the audio device, if this hasn't been tried yet.
void Sounds::OpenDevice() {
  // Without a window, as in tests, the game stays silent.
  const bool isFirstTry = !hasTriedToOpen, hasWindow = SDL_WasInit(SDL_INIT_VIDEO) != 0;
  hasTriedToOpen = true;
  if (!isFirstTry || !hasWindow) return;
  SDL_AudioSpec spec = mixerFormat;
  spec.userdata = mixer.get();
  spec.callback = [](void* mixer, Uint8* into, int bytes) {
    static_cast<Mixer*>(mixer)->Mix(reinterpret_cast<float*>(into),
                                    bytes / static_cast<int>(sizeof(float)));
  };
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
    device = SDL_OpenAudioDevice(nullptr, /*iscapture=*/0, &spec, nullptr, 0);
  if (device == 0) return Log::Warning("there is no sound: {}", SDL_GetError());
  mixer->hadDevice = true;
  SDL_PauseAudioDevice(device, /*pause_on=*/0);
}

// Opens the device again if it has stopped while sounds are playing. Closes it after a silence,
// because it uses power. Waits a while before both (wrongFor).
void Sounds::Advance(float seconds) {
  if (!mixer->hadDevice) return;  // no sound was played yet, or none can be heard
  mixer->FreeEnded();
  constexpr float untilReopened = 2, untilClosed = 30;  // there are sounds in every fight
  const bool isPlaying = mixer->IsPlaying();
  // A device stops when the sound server restarts, or when it is unplugged.
  const bool works = device != 0 && SDL_GetAudioDeviceStatus(device) != SDL_AUDIO_STOPPED;
  const bool mustReopen = isPlaying && !works;
  // CloseDevice also runs if the device couldn't be opened, so that the next sound tries it again.
  const bool mustClose = !isPlaying && hasTriedToOpen;
  mixer->wrongFor = mustReopen || mustClose ? mixer->wrongFor + seconds : 0;
  if (mixer->wrongFor < (isPlaying ? untilReopened : untilClosed)) return;
  mixer->wrongFor = 0;  // if the device can't be opened now, the next attempt comes after a while
  CloseDevice();
  if (mustReopen) OpenDevice();
}

// Closes the device, if there is one. The next sound tries to open it again.
void Sounds::CloseDevice() {
  if (device != 0)  // closing it can take more than a second
    mixer->closing = std::async(std::launch::async, SDL_CloseAudioDevice, std::exchange(device, 0));
  hasTriedToOpen = false;
}

// Adds up the next samples of all sounds that are playing. The audio device calls this.
void Sounds::Mixer::Mix(float* into, int count) {
  std::fill_n(into, count, 0.0f);
  const std::lock_guard lock(guard);
  for (auto entry = playing.begin(); entry != playing.end();) {
    auto& [voice, name, volume, fading, isNew, isStopping] = entry->second;
    isNew = false;  // so Play may start the same sound again beside this one
    own.assign(count, 0.0f);
    const bool goesOn = voice(own.data(), count);
    for (int i = 0; i < count; ++i) {
      into[i] += own[i] * volume;
      if (isStopping) volume = std::max(0.0f, volume - fading);
    }
    const auto current = entry++;
    if (!goesOn || volume == 0) ended.insert(playing.extract(current));
  }
  std::transform(into, into + count, into, WithinLimits);
}

// Frees the memory of sounds that have ended. Mix can't do that: it has to be quick, or one hears a
// gap.
void Sounds::Mixer::FreeEnded() {
  std::map<int, Playing> freed;  // is destroyed after the lock
  const std::lock_guard lock(guard);
  freed.swap(ended);
}

// Lets all sounds that are stopping fade out as fast as they can without a click.
void Sounds::Mixer::Hurry() {
  const std::lock_guard lock(guard);
  for (auto& [number, sound] : playing) sound.fading = Fading(fadeMilliseconds);
}

void AudioSource::Play() {
  Stop();
  isWanted = true;
  if (Object().IsActiveInTree()) number = Stage::Get().sounds.Play(name, volume, loops);
}
void AudioSource::Stop() {
  isWanted = false;
  Stage::Get().sounds.Stop(std::exchange(number, 0));
}

bool AudioSource::IsPlaying() const {
  return Stage::Get().sounds.IsPlaying(number);
}

void AudioSource::OnEnable() {
  if (isWanted && !IsPlaying()) Play();
}
void AudioSource::OnDisable() {
  Stage::Get().sounds.Stop(std::exchange(number, 0));
}
