#include "music/pieces.h"

#include <fmt/format.h>

#include <atomic>
#include <map>

#include "engine/Assets.h"
#include "engine/Log.h"
#include "music/Orchestra.h"

namespace {

// Returns all pieces with this name as one. A piece with a mistake is left out.
Score ReadPieces(std::string_view name) {
  Score all;
  for (int number = 1;; ++number) {
    const std::string path = number == 1 ? fmt::format("music/{}.txt", name)
                                         : fmt::format("music/{}-{}.txt", name, number);
    const auto text = Assets::Read(path);
    if (!text) return all;
    try {
      all.Append(Score::Read(*text));
    } catch (const std::exception& mistake) {
      Log::Warning("{}, {}", path, mistake.what());
    }
  }
}

}  // namespace

// Returns a function that plays the music with this name. If it has been played before, and a fight
// interrupted it, for example, it goes on at its next section. Otherwise one would hear the same
// section again after every fight.
Sounds::Voice PlayPieces(std::string_view name) {
  Score score = ReadPieces(name);
  if (score.beats == 0) return nullptr;
  // The section at which the music with each name will go on. It is kept after the music has ended.
  static std::map<std::string, std::atomic<size_t>, std::less<>> nextSections;
  std::atomic<size_t>& nextSection = nextSections[std::string(name)];
  const auto orchestra =
      std::make_shared<Orchestra>(std::move(score), /*firstSection=*/nextSection);
  return [orchestra, &nextSection](float* into, int count) {
    orchestra->Play(into, count);
    nextSection = orchestra->Section() + 1;
    return true;  // music never ends
  };
}
