#include "music/Orchestra.h"

#include <algorithm>

Orchestra::Orchestra(Score piece, size_t firstSection) : score(std::move(piece)) {
  for (const Score::Part& part : score.parts) players.push_back({Instrument::Make(part.name)});
  Begin(firstSection < score.sections.size() ? firstSection : 0);
}

// Goes to the beginning of a section. What still sounds goes on.
void Orchestra::Begin(size_t newSection) {
  section = newSection;
  beat = score.sections[section].beat;
  const auto isBefore = [this](const Score::Note& note) { return note.beat < beat; };
  for (size_t i = 0; i < players.size(); ++i)
    players[i].next =
        std::ranges::partition_point(score.parts[i].notes, isBefore) - score.parts[i].notes.begin();
}

void Orchestra::Play(float* into, int count) {
  for (int i = 0; i < count; ++i) {
    if (taken == samples.size()) Advance();
    into[i] += samples[taken++];
  }
}

// Plays the next few samples.
void Orchestra::Advance() {
  samples.fill(0);
  taken = 0;
  for (size_t i = 0; i < players.size(); ++i) {
    BeginNotes(players[i], score.parts[i].notes);
    players[i].instrument->Play(samples);
  }
  beat += static_cast<float>(samples.size()) / Sounds::rate * Tempo() / 60;
  if (beat >= SectionEnd()) Begin((section + 1) % score.sections.size());
  constexpr float volume = 0.22f, echo = 0.06f;
  for (float& sample : samples) {
    sample -= still.Next(sample);  // leaves only what swings, since nothing else can be heard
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

// Begins the notes of a player whose time has come. Nobody plays like a clock, so each is a little
// late, and a little softer than written.
void Orchestra::BeginNotes(Player& player, const std::vector<Score::Note>& notes) {
  constexpr float breath = 0.06f, mostLate = 0.01f;  // in seconds
  constexpr float unevenness = 0.12f;                // of the strength
  std::uniform_real_distribution<float> chance;      // from 0 to 1
  while (player.next < notes.size() && notes[player.next].beat + player.beatsLate <= beat) {
    Score::Note note = notes[player.next++];
    note.strength *= 1 - unevenness * chance(random);
    const bool isNextSlurred = player.next < notes.size() && notes[player.next].isSlurred;
    const float seconds = note.beats * 60 / Tempo();
    // The player breathes before the next note. If that is slurred, this one sounds until it
    // begins, even if it is late.
    const float heard = isNextSlurred ? seconds + breath : seconds - std::min(breath, seconds / 4);
    player.instrument->Begin(note, heard);
    player.beatsLate = mostLate * chance(random) * Tempo() / 60;
  }
}
