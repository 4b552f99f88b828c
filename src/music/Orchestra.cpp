#include "music/Orchestra.h"

#include <algorithm>

Orchestra::Orchestra(Score piece, size_t firstSection) : score(std::move(piece)) {
  for (const Score::Part& part : score.parts) players.push_back({Instrument::Make(part.name)});
  Begin(firstSection < score.sections.size() ? firstSection : 0);
}

// Goes to the beginning of a section, where all players look for their next note. Notes that still
// sound aren't cut off.
void Orchestra::Begin(size_t newSection) {
  section = newSection;
  beat = score.sections[section].beat;
  const auto isBefore = [this](const Score::Note& note) { return note.beat < beat; };
  for (size_t i = 0; i < players.size(); ++i) {
    const std::vector<Score::Note>& notes = score.parts[i].notes;  // in the order of their beats
    players[i].nextNote = std::ranges::partition_point(notes, isBefore) - notes.begin();
  }
}

void Orchestra::Play(float* into, int count) {
  for (int i = 0; i < count; ++i) {
    if (samplesTaken == samples.size()) PlayNextSamples();
    into[i] += samples[samplesTaken++];
  }
}

// Fills `samples` with the next few samples of all players together. Play() then takes them from
// there one by one, and counts in `samplesTaken` how many it has taken.
void Orchestra::PlayNextSamples() {
  samples.fill(0);
  samplesTaken = 0;
  for (size_t i = 0; i < players.size(); ++i) {
    BeginNotes(players[i], score.parts[i].notes);
    players[i].instrument->Play(samples);
  }
  const float seconds = static_cast<float>(samples.size()) / Sounds::rate;
  beat += seconds * Tempo() / 60;  // The tempo is in beats a minute.
  // After the last section, the piece begins again.
  if (beat >= SectionEnd()) Begin((section + 1) % score.sections.size());
  constexpr float volume = 0.22f, echo = 0.06f;
  for (float& sample : samples) {
    sample -= average.Next(sample);  // so that the wave swings around 0
    sample = (sample + room.Next(sample) * echo) * volume;
  }
}

float Orchestra::SectionEnd() const {
  return section + 1 < score.sections.size() ? score.sections[section + 1].beat : score.beats;
}

// Returns the beats of a minute. Calm music lingers a little before a new section.
float Orchestra::Tempo() const {
  constexpr float calm = 90, lingering = 0.15f, beatsOfLingering = 3;
  const float tempo = score.sections[section].tempo;
  if (tempo >= calm) return tempo;
  const float end = SectionEnd();
  return tempo * (1 - lingering * Rise(static_cast<float>(beat), end - beatsOfLingering, end));
}

// Begins those notes of a player that are due at this beat. Nobody plays like a clock, so each note
// is up to a hundredth of a second late, and a little softer than written.
void Orchestra::BeginNotes(Player& player, const std::vector<Score::Note>& notes) {
  constexpr float breath = 0.06f, mostLate = 0.01f;  // in seconds
  constexpr float unevenness = 0.12f;                // of the strength
  std::uniform_real_distribution<float> chance;      // from 0 to 1
  const auto isNextDue = [&] {
    return player.nextNote < notes.size() && notes[player.nextNote].beat + player.beatsLate <= beat;
  };
  while (isNextDue()) {
    Score::Note note = notes[player.nextNote];
    ++player.nextNote;
    note.strength *= 1 - unevenness * chance(random);
    const bool isNextSlurred = player.nextNote < notes.size() && notes[player.nextNote].isSlurred;
    const float seconds = note.beats * 60 / Tempo();
    // Before the next note, there is a short pause to breathe. But a slurred note grows out of the
    // one before it. So that one must still sound when the slurred note begins, even if it is late.
    const float heard = isNextSlurred ? seconds + breath : seconds - std::min(breath, seconds / 4);
    player.instrument->Begin(note, heard);
    player.beatsLate = mostLate * chance(random) * Tempo() / 60;  // for his next note
  }
}
