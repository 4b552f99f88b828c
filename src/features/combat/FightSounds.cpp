/*
 * Builds the sounds of fights from a fixed table that gives each word a list of sound parts.
 * ComposeFightSound splits a name at its spaces, gathers the parts of its words in one list and
 * has ComposeSound turn that list into samples. What it returns is a function that holds these
 * samples and its own reading position, and adds the next stretch to a buffer at each call. The
 * table is const, so calls share nothing that changes. It is filled when the program starts, so
 * ComposeFightSound must not be called from the initializer of a global in another file, which may
 * run earlier.
 */
#include "features/combat/FightSounds.h"

#include "features/combat/FighterBody.h"
#include "features/combat/SoundPart.h"

namespace {

// When an attack reaches its target, and when somebody who falls bursts into flakes, in seconds.
constexpr float hit = FightEffects::secondsToHit, bursts = hit + FighterBody::secondsUntilBurst;

// The tones of things that are struck, plucked or blown, as multiples of the lowest one.
constexpr float steel[] = {1, 2.76f, 5.4f, 8.93f};
// The one list that begins below 1, so its lowest tone lies an octave under the pitch that a part
// names. For the pitch 294 in "bell", the ratios give 147, 294, 352.8, 441, 588 and 793.8.
constexpr float bronze[] = {0.5f, 1, 1.2f, 1.5f, 2, 2.7f};  // a bell
// The upper ratios are not whole numbers, so the tones don't melt into one note as those of a
// string do. "moon" uses this list twice, at 440 and 445: the lowest tones differ by 5 and the
// next ones by 11.6, which is heard as a slow beating.
constexpr float glass[] = {1, 2.32f, 4.25f};
// With a single overtone, at 2.57 times the pitch, this suits short knocks: 1500 in "beads" goes
// with 3855.
constexpr float wood[] = {1, 2.57f};
// These are about the ratios of a round membrane. Each part that uses them has a .to below its
// .pitch, such as 190 to 80 in "blow", since the tone of a struck drum sinks. Keep that direction
// in new entries.
constexpr float skin[] = {1, 1.59f, 2.14f};        // a drum
// Whole multiples are heard as one clear note, which is why the melodies in "victory" and "petals"
// use them. The highest tone is far above the pitch: 1397 in "victory" reaches 11176.
constexpr float gut[] = {1, 2, 3, 4, 5, 6, 7, 8};  // a string
// Whole multiples again, but only three, which sounds softer than a string at the same pitch.
constexpr float reed[] = {1, 2, 3};                // a flute
// An array even for one ratio, so that it fits .tones like the others. Parts that are mere air,
// such as rush, leave .tones out instead.
constexpr float pure[] = {1};                      // a drop of water

// The air that an arm or a missile drives away, until it hits.
constexpr SoundPart rush{.rise = hit, .fade = 0.05f, .pitch = 500, .to = 1800, .volume = 0.5f};

// The words of which the names of sounds are made. The clear tones among them fit the music of
// fights, whose scale is D F G A C. Most are the drawings of skills, which
// assets/drawings/spells.txt names.
const std::map<std::string_view, std::vector<SoundPart>> sounds{
    {"blow",
     {rush,
      {.tones = skin, .fade = 0.16f, .pitch = 190, .to = 80, .differ = 0.1f},
      {.fade = 0.04f, .pitch = 2400, .volume = 0.8f, .differ = 0.1f},
      {.tones = steel, .fade = 0.2f, .pitch = 1350, .volume = 0.3f, .differ = 0.1f}}},
    {"critical",  // is added to a blow or a skill
     {{.tones = skin, .fade = 0.4f, .pitch = 120, .to = 50, .volume = 1.5f},
      {.fade = 0.12f, .pitch = 900, .volume = 0.6f},
      {.tones = steel, .fade = 0.8f, .pitch = 880, .volume = 0.6f}}},
    {"miss",
     {{.at = 0.12f, .rise = 0.12f, .fade = 0.12f, .pitch = 350, .to = 1100, .differ = 0.2f}}},
    {"help",  // is added to a skill
     {{.tones = gut, .fade = 0.6f, .pitch = 587, .volume = 0.7f},
      {.tones = gut, .at = 0.19f, .fade = 0.6f, .pitch = 880, .volume = 0.7f}}},
    {"fall",  // is added, too: he flies through the air, and then bursts
     {{.tones = gut, .fade = 0.5f, .pitch = 240, .to = 90},
      {.at = bursts, .rise = 0.3f, .fade = 0.15f, .pitch = 500, .to = 1800, .volume = 0.5f},
      {.tones = skin, .at = bursts, .fade = 0.25f, .pitch = 100, .to = 50, .volume = 0.7f}}},
    {"victory",
     {{.tones = skin, .fade = 0.4f, .pitch = 110, .to = 55},
      {.tones = bronze, .fade = 0.8f, .pitch = 294, .volume = 0.6f},
      {.tones = gut, .at = 0.3f, .fade = 0.6f, .pitch = 698},
      {.tones = gut, .at = 0.42f, .fade = 0.6f, .pitch = 880},
      {.tones = gut, .at = 0.54f, .fade = 0.6f, .pitch = 1047},
      {.tones = gut, .at = 0.72f, .fade = 0.8f, .pitch = 1397, .volume = 1.4f}}},
    {"defeat",
     {{.tones = skin, .fade = 0.4f, .pitch = 80, .to = 45},
      {.tones = gut, .at = 0.25f, .fade = 0.5f, .pitch = 294},
      {.tones = gut, .at = 0.5f, .fade = 0.6f, .pitch = 233, .to = 220}}},

    // Swords
    {"slash",
     {{.rise = hit, .fade = 0.08f, .pitch = 1000, .to = 3800, .volume = 0.7f},
      {.tones = steel, .fade = 0.7f, .pitch = 1900, .differ = 0.1f}}},
    {"cuts",  // Such skills hit several times in quick succession.
     {{.rise = 0.08f, .fade = 0.04f, .pitch = 1300, .to = 3500, .times = 2, .within = 0.18f},
      {.tones = steel, .fade = 0.15f, .pitch = 2600, .times = 2, .within = 0.18f}}},
    {"flying-sword",
     {{.rise = hit, .fade = 0.2f, .pitch = 3400, .to = 1300, .breadth = 0.15f},
      {.tones = steel, .fade = 0.8f, .pitch = 640, .tremble = 0.012f}}},
    {"sword-rain",
     {{.rise = hit, .fade = 0.5f, .pitch = 3500, .to = 2000, .volume = 0.3f},
      {.tones = steel, .fade = 0.15f, .pitch = 1700, .times = 14, .within = 0.8f, .differ = 0.4f}}},
    {"sword-circle",
     {{.tones = steel, .rise = hit, .fade = 0.8f, .pitch = 980, .tremble = 0.015f},
      {.rise = hit, .fade = 0.08f, .pitch = 900, .to = 3000, .times = 4, .within = 0.8f}}},
    {"stars",
     {{.rise = hit, .fade = 0.2f, .pitch = 5000, .to = 2500, .breadth = 0.2f, .volume = 0.4f},
      {.tones = glass, .fade = 0.4f, .pitch = 2600, .times = 6, .within = 0.5f, .differ = 0.35f}}},

    // Fire, lightning, water and ice
    {"flames",
     {{.rise = hit, .fade = 0.5f, .pitch = 250, .to = 600},
      {.fade = 0.012f, .pitch = 3000, .volume = 1.5f, .times = 30, .within = 1, .differ = 0.6f}}},
    {"fire-dragon",
     {{.tones = gut, .rise = hit, .fade = 0.6f, .pitch = 140, .to = 75, .tremble = 0.15f},
      {.rise = hit, .fade = 0.6f, .pitch = 900, .to = 250, .volume = 0.4f},
      {.fade = 0.01f, .pitch = 2500, .volume = 0.6f, .times = 16, .within = 0.8f}}},
    {"lightning",
     {{.at = 0, .fade = 0.01f, .pitch = 4000, .volume = 0.6f, .times = 9, .within = hit},
      {.fade = 0.04f, .pitch = 3500, .volume = 2.5f, .times = 3, .within = 0.15f},
      {.at = 0.15f, .rise = 0.05f, .fade = 0.3f, .pitch = 100, .times = 5, .within = 0.6f}}},
    {"ice",
     {{.at = 0, .fade = 0.01f, .pitch = 5000, .volume = 0.7f, .times = 16, .within = 0.4f},
      {.tones = glass, .fade = 0.2f, .pitch = 1700, .times = 8, .within = 0.4f, .differ = 0.5f}}},
    {"wave",
     {{.rise = hit, .fade = 0.6f, .pitch = 200, .to = 1000},
      {.at = 0.5f, .rise = 0.2f, .fade = 0.4f, .pitch = 2500, .volume = 0.4f},
      {.tones = pure, .fade = 0.05f, .pitch = 700, .to = 1500, .times = 9, .within = 1}}},
    {"billows",
     {{.rise = hit, .fade = 0.5f, .pitch = 400, .volume = 0.5f},
      {.at = 0, .fade = 0.03f, .pitch = 3200, .times = 45, .within = 0.9f}}},

    // Earth and wind
    {"rocks",
     {rush,
      {.tones = skin, .fade = 0.35f, .pitch = 100, .to = 50, .volume = 1.5f},
      {.tones = wood, .fade = 0.07f, .pitch = 330, .times = 14, .within = 0.7f, .differ = 0.6f},
      {.fade = 0.05f, .pitch = 700, .times = 10, .within = 0.7f, .differ = 0.5f}}},
    {"wind",
     {{.rise = hit, .fade = 0.5f, .pitch = 350, .to = 700, .breadth = 0.25f},
      {.at = 0.6f, .rise = 0.4f, .fade = 0.3f, .pitch = 400, .to = 1200, .breadth = 0.25f}}},
    {"feathers", {{.rise = 0.08f, .pitch = 300, .to = 700, .times = 5, .within = 0.8f}}},
    {"petals",
     {{.rise = hit, .fade = 0.4f, .pitch = 3500, .volume = 0.3f},
      {.tones = gut, .fade = 0.5f, .pitch = 1175},
      {.tones = gut, .at = 0.22f, .fade = 0.5f, .pitch = 880},
      {.tones = gut, .at = 0.34f, .fade = 0.5f, .pitch = 784}}},

    // Fists, beasts and weapons
    {"palm",
     {{.rise = hit, .fade = 0.2f, .pitch = 200, .to = 450},
      {.tones = skin, .fade = 0.3f, .pitch = 150, .to = 60, .volume = 2},
      {.fade = 0.03f, .pitch = 1300, .volume = 1.3f}}},
    {"finger",
     {{.tones = pure, .rise = hit, .fade = 0.3f, .pitch = 350, .to = 2300},
      {.tones = wood, .pitch = 700, .volume = 1.5f}}},
    {"claws",
     {{.rise = 0.02f, .fade = 0.04f, .pitch = 3000, .to = 1200, .times = 3, .within = 0.3f},
      {.tones = gut, .rise = hit, .fade = 0.3f, .pitch = 130, .tremble = 0.2f, .volume = 0.7f}}},
    {"charge",
     {{.tones = skin, .fade = 0.2f, .pitch = 130, .to = 60, .volume = 2},
      {.tones = skin, .at = 0, .fade = 0.08f, .pitch = 220, .to = 120, .times = 8, .within = 0.9f},
      {.tones = wood, .at = 0, .fade = 0.03f, .pitch = 700, .times = 8, .within = 0.9f}}},
    {"whip",
     {{.rise = hit, .fade = 0.02f, .pitch = 400, .to = 4000, .breadth = 0.5f, .volume = 0.4f},
      {.rise = 0.001f, .fade = 0.06f, .pitch = 2000, .volume = 2},
      {.at = 0.3f, .fade = 0.06f, .pitch = 1500, .volume = 0.5f}}},  // its echo
    {"chains",
     {{.tones = steel, .at = 0, .pitch = 750, .times = 18, .within = 0.7f, .differ = 0.5f},
      {.tones = wood, .pitch = 240, .volume = 1.5f}}},
    {"charms",
     {{.at = 0, .fade = 0.03f, .pitch = 2000, .times = 8, .within = 0.4f},
      {.tones = bronze, .fade = 0.8f, .pitch = 1760}}},
    {"needles",
     {{.rise = 0.08f, .fade = 0.02f, .pitch = 5000, .volume = 0.5f, .times = 5, .within = 0.4f},
      {.tones = steel, .pitch = 4200, .volume = 1.5f, .times = 5, .within = 0.4f}}},
    {"bolts",
     {{.tones = gut, .at = 0, .fade = 0.15f, .pitch = 140, .times = 4, .within = 0.6f},
      {.tones = wood, .fade = 0.08f, .pitch = 420, .volume = 1.5f, .times = 4, .within = 0.6f},
      {.fade = 0.02f, .pitch = 1500, .times = 4, .within = 0.6f}}},
    {"beads",
     {{.tones = wood, .at = 0, .fade = 0.04f, .pitch = 1500, .times = 4, .within = hit},
      {.tones = wood, .fade = 0.05f, .pitch = 1300, .volume = 1.5f, .times = 9, .within = 0.5f}}},

    // Spirits, sounds and spells
    {"poison",
     {{.rise = hit, .fade = 0.4f, .pitch = 2500, .volume = 0.3f},
      {.tones = pure, .fade = 0.07f, .pitch = 220, .to = 650, .times = 11, .within = 1}}},
    {"mist",
     {{.rise = hit, .fade = 0.6f, .pitch = 1500, .volume = 0.5f},
      {.tones = pure, .rise = hit, .fade = 0.7f, .pitch = 294, .tremble = 0.01f},
      {.tones = pure, .at = 0.4f, .rise = 0.2f, .fade = 0.5f, .pitch = 311, .tremble = 0.01f}}},
    {"ghosts",
     {{.tones = reed, .rise = hit, .fade = 0.6f, .pitch = 1100, .to = 500, .tremble = 0.06f},
      {.tones = reed, .at = 0.5f, .rise = 0.2f, .fade = 0.4f, .pitch = 740, .tremble = 0.1f},
      {.rise = hit, .fade = 0.6f, .pitch = 800, .volume = 0.2f}}},
    {"flute",
     {{.tones = reed, .at = 0.03f, .rise = 0.03f, .fade = 0.05f, .pitch = 784},
      {.tones = reed, .at = 0.13f, .rise = 0.03f, .fade = 0.3f, .pitch = 880, .tremble = 0.01f},
      {.tones = reed, .at = 0.44f, .rise = 0.04f, .fade = 0.4f, .pitch = 1175, .tremble = 0.01f},
      {.rise = hit, .fade = 0.6f, .pitch = 1800, .volume = 0.1f}}},
    {"sound", {{.tones = gut, .rise = hit, .pitch = 220, .to = 330, .times = 4, .within = 0.9f}}},
    {"bell",
     {rush,
      {.tones = bronze, .fade = 1, .pitch = 294, .volume = 1.5f},
      {.tones = wood, .fade = 0.05f, .pitch = 500}}},
    {"moon",
     {{.tones = glass, .rise = hit, .fade = 1, .pitch = 440},
      {.tones = glass, .rise = hit, .fade = 1, .pitch = 445}}},
    {"mirror",
     {{.tones = glass, .rise = hit, .fade = 0.02f, .pitch = 2093},
      {.tones = glass, .fade = 0.5f, .pitch = 1568},
      {.tones = glass, .at = 0.7f, .rise = 0.3f, .fade = 0.02f, .pitch = 1568}}},
    {"whirl", {{.rise = hit, .pitch = 600, .to = 1500, .breadth = 0.2f, .times = 7, .within = 1}}},
    {"stroke",
     {{.rise = hit, .fade = 0.3f, .pitch = 2600, .to = 900, .breadth = 1.5f},
      {.tones = skin, .at = 0.5f, .fade = 0.2f, .pitch = 160, .to = 90, .volume = 2}}},
    {"scroll",
     {{.at = 0, .fade = 0.015f, .pitch = 2200, .times = 45, .within = 0.5f},
      {.tones = wood, .at = 0.55f, .pitch = 520, .volume = 1.5f}}},

    // Help for one's own side
    {"leaves",
     {{.at = 0, .fade = 0.04f, .pitch = 2800, .volume = 0.6f, .times = 22, .within = 0.8f},
      {.tones = pure, .fade = 0.08f, .pitch = 900, .to = 1800, .times = 4, .within = 0.8f}}},
    {"clouds", {{.at = 0.3f, .rise = 0.3f, .fade = 0.4f, .pitch = 300, .to = 600}}},
    {"lamp",
     {{.rise = 0.04f, .fade = 0.06f, .pitch = 350, .volume = 0.6f, .times = 9, .within = 1},
      {.tones = bronze, .fade = 0.8f, .pitch = 1175}}},
    {"light",
     {{.tones = glass, .at = 0.2f, .rise = 0.2f, .fade = 0.5f, .pitch = 1175, .tremble = 0.01f},
      {.tones = glass, .at = 0.4f, .rise = 0.3f, .fade = 0.5f, .pitch = 1760, .tremble = 0.01f},
      {.tones = glass, .at = 0.6f, .rise = 0.4f, .fade = 0.4f, .pitch = 2349, .tremble = 0.01f}}},
};

}  // namespace

// Returns a sound with the parts of all words in `name`, such as "flames critical fall". It is
// empty if there is nothing to hear.
Sounds::Voice ComposeFightSound(std::string_view name) {
  // Without this, an empty name would skip the loop and return a function with no parts behind it,
  // rather than an empty Voice.
  if (name.empty()) return {};
  // Collects the parts of all words before anything is composed, so they become one sound and not
  // several in a row. "flames critical fall" gives 2 + 3 + 3 = 8 parts. A word that is repeated
  // adds its parts again.
  std::vector<SoundPart> parts;
  // Ends for each name, since every pass takes at least one character away.
  while (!name.empty()) {
    // Without a space, find returns npos, and substr then takes all that is left. A space in
    // front, or two in a row, gives an empty word, which the table doesn't have, so the whole name
    // yields nothing. A single space at the end does no harm.
    const std::string_view word = name.substr(0, name.find(' '));
    // The minimum matters for the last word, which has no space behind it: for "fall" it is min(5,
    // 4) = 4, and removing 5 would be undefined behaviour. From "flames fall", 7 characters go and
    // "fall" remains. The word stays valid, because only the local view moves, not the text.
    name.remove_prefix(std::min(word.size() + 1, name.size()));  // the word, and a space behind it
    const auto found = sounds.find(word);
    // One unknown word silences the whole name, even if parts of earlier words are gathered
    // already.
    if (found == sounds.end()) return {};
    // Copies the parts, so the table stays as it is for later calls.
    parts.insert(parts.end(), found->second.begin(), found->second.end());
  }
  // The samples are composed here, once, before the function is returned, so the caller bears that
  // work and playing only copies numbers. It is mutable because the position moves on between
  // calls.
  return [samples = ComposeSound(parts), at = size_t{0}](float* into, int count) mutable {
    // Adds to what is in the buffer, so several voices can be mixed, but the caller must have
    // filled it with valid values first. When the samples run out early, the rest of the buffer
    // stays untouched.
    for (int i = 0; i < count && at < samples.size(); ++i) into[i] += samples[at++];
    // Tells whether samples are left. The call that delivers the last ones already returns false:
    // with 1000 samples and a count of 512, the first call adds 512 and returns true, the second
    // adds 488 and returns false. So the buffer can hold new sound even then.
    return at < samples.size();
  };
}
