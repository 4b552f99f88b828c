/*
 * Renders a piece of music into a WAV file with one channel of 16-bit samples. It reads the score,
 * works out the length, lets the Orchestra fill a buffer portion by portion, and then prints the
 * loudness and processor time before it saves the file. Errors end up in the handler of main,
 * which prints them and returns 1.
 */
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <exception>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <vector>

#include "engine/Assets.h"
#include "music/Orchestra.h"

namespace {

constexpr const char* usage =
    "hear FILE.wav PIECE [SECONDS]\n"
    "Saves a piece from assets/music/: once as a whole, or as long as it says. Tells how loud it\n"
    "becomes, and how much of one processor it takes to play it. With SOLO=xiao, only this\n"
    "instrument plays.\n";

void SaveWav(const std::vector<float>& samples, const char* path) {
  // The absolute path gives even a bare file name a parent folder.
  std::filesystem::create_directories(std::filesystem::absolute(path).parent_path());
  std::ofstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error(std::string("can't write ") + path);
  // Writes a number just as it lies in memory, so the type of the argument decides how wide the
  // field is.
  const auto write = [&](auto number) {
    file.write(reinterpret_cast<const char*>(&number), sizeof number);
  };
  const auto bytes = static_cast<uint32_t>(samples.size() * sizeof(int16_t));
  file << "RIFF";
  // The size of all that follows this field: 4 bytes for WAVE, 24 for the format, 8 for the head
  // of the data, and the samples.
  write(bytes + 36);
  file << "WAVEfmt ";
  write(uint32_t{16});
  write(uint16_t{1});  // whole numbers
  write(uint16_t{1});  // channel
  write(uint32_t{Sounds::rate});
  write(uint32_t{Sounds::rate * sizeof(int16_t)});
  write(uint16_t{sizeof(int16_t)});
  write(uint16_t{16});  // bits
  file << "data";
  write(bytes);
  // Louder samples are cut off at full volume, since they wouldn't fit into 16 bits.
  for (const float sample : samples)
    write(static_cast<int16_t>(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767)));
}

// Returns the length of a piece in seconds, with a little of its return to the beginning.
float Length(const Score& score) {
  // Goes from the last section to the first, as each one ends where the next begins. With 64
  // beats, tempo 60 from beat 0 and 120 from beat 32, this gives 4 + 16 + 32 = 52 seconds.
  float seconds = 4, end = score.beats;
  for (auto section = score.sections.rbegin(); section != score.sections.rend(); ++section) {
    seconds += (end - section->beat) * 60 / section->tempo;
    end = section->beat;
  }
  return seconds;
}

}  // namespace

// For developers: a piece of music as a file.
int main(int count, char** arguments) try {
  if (count < 3) return std::printf("%s", usage), 1;
  const std::string path = std::string("music/") + arguments[2] + ".txt";
  const auto text = Assets::Read(path);
  if (!text) throw std::runtime_error("there is no " + path);
  Score score = Score::Read(*text);
  if (const char* solo = std::getenv("SOLO"))
    std::erase_if(score.parts,
                  [&](const Score::Part& part) { return !part.name.starts_with(solo); });
  // Text that isn't a number becomes 0 here, so the next check answers it with the usage. Length
  // needs the score before it is moved into the orchestra.
  const float seconds = count > 3 ? std::strtof(arguments[3], nullptr) : Length(score);
  if (seconds <= 0) return std::printf("%s", usage), 1;
  std::vector<float> samples(static_cast<size_t>(seconds * Sounds::rate));
  // Counts processor time rather than time on the clock, and includes setting up the orchestra but
  // not saving the file.
  const std::clock_t begin = std::clock();
  Orchestra orchestra(std::move(score), /*firstSection=*/0);
  constexpr size_t portion = 1024;  // as the sound device asks for them
  for (size_t at = 0; at < samples.size(); at += portion)
    orchestra.Play(&samples[at], static_cast<int>(std::min(portion, samples.size() - at)));
  const double busy = static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC;
  // Taken before SaveWav limits the samples, so values beyond -1 or 1 show that the file will be
  // clipped.
  const auto [low, high] = std::ranges::minmax(samples);
  std::printf("%s: %.0f s, from %.2f to %.2f, %.2f %% of a processor\n", arguments[2], seconds, low,
              high, 100 * busy / seconds);
  SaveWav(samples, arguments[1]);
} catch (const std::exception& fault) {
  std::fprintf(stderr, "%s\n", fault.what());
  return 1;
}
