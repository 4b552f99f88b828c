#include "core/AudioSourceManager.h"

#include "engine/SceneObject.h"
#include "engine/Sounds.h"
#include "player/LocalCacheData.h"

// Prepares the music for the main pages and that for fights, and starts the first one.
void AudioSourceManager::OnCreate() {
  const auto make = [this](const char* object, const char* music) {
    AudioSource& source = Object().Make(object).Add<AudioSource>();
    source.name = music;
    return &source;
  };
  mainBg = make("mainBg", "main");
  combatBg = make("combatBg", "combat");
  // All blows must be heard above its drums.
  combatBg->volume = 0.5f;
  SetVolumnActive(LocalCacheData::isBgmOpen);  // before the music starts
  mainBg->Play();
}

void AudioSourceManager::SetVolumnActive(bool enVolumnOpen) {
  mainBg->Object().SetActive(enVolumnOpen);
  combatBg->Object().SetActive(enVolumnOpen);
  if (mainBg->IsPlaying() && combatBg->IsPlaying()) mainBg->Stop();
}

void AudioSourceManager::PlayForFight(bool isFight) {
  (isFight ? mainBg : combatBg)->Stop();
  (isFight ? combatBg : mainBg)->Play();
}
