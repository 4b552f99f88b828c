#include "engine/Walk.h"

#include <SDL.h>

#include "engine/Log.h"
#include "engine/Stage.h"
#include "engine/Text.h"
#include "engine/TouchArea.h"

namespace {

constexpr float frameSeconds = 1 / 30.0f;

std::string TextOf(const SceneObject& object) {
  if (const auto* field = object.Get<TextField>()) return field->Get();
  const auto* text = object.GetBelow<Text>();
  return text ? text->Get() : "";
}

}  // namespace

// Runs one frame of the game, and then waits so that the game runs at the wanted pace.
void Walk::Frame() {
  const Uint64 begin = SDL_GetTicks64();
  Stage::Get().Frame(frameSeconds);
  if (onFrame) onFrame();
  const float wanted = frameSeconds / pace;
  const auto spent = static_cast<float>(SDL_GetTicks64() - begin) / 1000;
  if (spent < wanted) SDL_Delay(static_cast<Uint32>((wanted - spent) * 1000));
  secondsUntilTimeout -= std::max(spent, wanted);
}

// Runs frames until something is so. Returns false if that takes longer than `seconds`.
bool Walk::Until(std::string_view what, const std::function<bool()>& isSo, float seconds) {
  for (; !isSo(); seconds -= frameSeconds) {
    if (seconds <= 0 || secondsUntilTimeout <= 0) {
      Log::Error("timed out while waiting for: {}", what);
      return false;
    }
    Frame();
  }
  return true;
}

bool Walk::Shows(const std::string& path, std::string_view text) {
  return Until(fmt::format("{} shows {}", path, text), [&] {
    const SceneObject* object = Stage::Get().Root().Find(path);
    return object && object->IsActiveInTree() &&
           (text.empty() || TextOf(*object).find(text) != std::string::npos);
  });
}

// Taps on an object as soon as it can be tapped, and then gives the game a moment to react.
bool Walk::Tap(const std::string& path) {
  const auto isReady = [&] {
    Stage& stage = Stage::Get();
    return stage.pointer.CanTap(path) && !stage.Root().At(path).Get<TouchArea>()->isLocked;
  };
  Pointer& finger = Stage::Get().pointer;
  if (!Until(path + " can be tapped", isReady) || !finger.Press(path)) return false;
  Rest(touchSeconds);
  finger.Release();
  constexpr float secondsToReact = 0.3f;
  Rest(secondsToReact);
  return true;
}

bool Walk::Type(const std::string& inputPath, std::string_view text) {
  if (!Tap(inputPath)) return false;
  Stage::Get().pointer.Type(text);
  return true;
}

bool Walk::Rest(float seconds) {
  for (; seconds > 0; seconds -= frameSeconds) Frame();
  return true;
}
bool Walk::Save(const std::string& name) {
  Stage::Get().SavePicture(pictureFolder + "/" + name + ".png");
  return true;
}
