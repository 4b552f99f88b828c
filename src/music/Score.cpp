#include "music/Score.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <sstream>
#include <stdexcept>

#include "music/Instrument.h"

namespace {

using Note = Score::Note;

// What one part plays in a section, from beat 0 on.
struct Passage {
  std::vector<Note> notes;
  float beats = 0;
  // The next line of the file goes on with these.
  float strength = 0.58f;            // of the next note
  bool isSlurred = false;            // whether the next note grows out of the last one
  size_t lastWord = 0;               // its first note; the next "-" makes all of them longer
  std::optional<size_t> changeFrom;  // the first note after a < or >
};

struct Section {
  int line = 0;  // of the file
  float tempo = 60, beats = 0;
  std::map<std::string, Passage> passages;  // by the name of the part
};

std::optional<float> StrengthOf(const std::string& mark) {
  static const std::map<std::string, float> marks = {{"pp", 0.17f}, {"p", 0.27f}, {"mp", 0.41f},
                                                     {"mf", 0.58f}, {"f", 0.8f},  {"ff", 1.0f}};
  const auto found = marks.find(mark);
  return found == marks.end() ? std::nullopt : std::optional(found->second);
}

// One or more notes that begin nearly together, or a pause.
struct Word {
  std::vector<Note> notes;
  float beats = 0;
};

// Reads a word such as "{5,}/6,_" or "1,+5,.".
class WordReader {
 public:
  WordReader(const std::string& text, float keynote) : text(text), keynote(keynote) {}

  // Reads the whole word: a pause such as "0_", or else one or more notes.
  Word Read() {
    const bool isPause = Take('0');
    if (isPause)
      word.beats = ReadLength();
    else
      ReadNotes();
    if (at != text.size()) Fail();
    return std::move(word);
  }

 private:
  // Reads a note such as "{35}6_", or several that are plucked together, such as "1,+5,". In the
  // first, 3 and 5 are grace notes: very short ones before the 6.
  void ReadNotes() {
    constexpr float betweenGraces = 0.12f, betweenStrings = 0.03f;  // in beats
    std::vector<Note>& notes = word.notes;
    float begin = 0;  // of the next note
    // A note after a grace note is slurred, which means that it grows out of that one.
    const auto isAfterGrace = [&] { return !notes.empty(); };
    if (Take('{'))
      while (!Take('}')) {
        notes.push_back({.beat = begin, .pitch = ReadPitch(), .isSlurred = isAfterGrace()});
        begin += betweenGraces;
      }
    const Score::Ornament ornament = ReadOrnament();
    notes.push_back(
        {.beat = begin, .pitch = ReadPitch(), .isSlurred = isAfterGrace(), .ornament = ornament});
    while (Take('+')) {
      begin += betweenStrings;  // a hand plucks one after the other
      notes.push_back({.beat = begin, .pitch = ReadPitch(), .ornament = ornament});
    }
    word.beats = ReadLength();
    // The last note ends where the word ends. The others get the same length, and may sound
    // together with it. Even if many grace notes have used up the word, the last one is as long as
    // they are.
    for (Note& note : notes) note.beats = std::max(word.beats - begin, betweenGraces);
  }

  Score::Ornament ReadOrnament() {
    using enum Score::Ornament;
    if (Take('/')) return SlideUp;
    if (Take('\\')) return SlideDown;
    if (Take('~')) return Vibrato;
    return Take('*') ? Tremolo : None;
  }

  // Returns the pitch of a note such as "6" or "#4,,", in hertz. The digits 1 to 7 are the tones of
  // a major scale, which begins with the keynote. # and b are a semitone higher and lower, and each
  // ' and , an octave.
  float ReadPitch() {
    if (Take('x')) return 0;  // the stroke of a drum
    float semitones = 0;      // above the keynote
    if (Take('#'))
      ++semitones;
    else if (Take('b'))
      --semitones;
    if (at == text.size() || text[at] < '1' || text[at] > '7') Fail();
    static constexpr float scale[] = {0, 2, 4, 5, 7, 9, 11};
    semitones += scale[text[at] - '1'];
    ++at;
    while (Take('\'')) semitones += 12;
    while (Take(',')) semitones -= 12;
    return keynote * std::exp2(semitones / 12);
  }

  float ReadLength() {
    float length = 1;
    while (Take('_')) length /= 2;
    return Take('.') ? length * 1.5f : length;
  }

  bool Take(char sign) {
    const bool isNext = at < text.size() && text[at] == sign;
    if (isNext) ++at;
    return isNext;
  }
  [[noreturn]] void Fail() const { throw std::runtime_error("what does " + text + " mean?"); }

  const std::string& text;
  const float keynote;
  size_t at = 0;
  Word word;
};

// Adds what stands in one line to a passage.
class LineReader {
 public:
  LineReader(const std::string& part, Passage& passage, float keynote, float beatsOfBar)
      : part(part), passage(passage), keynote(keynote), beatsOfBar(beatsOfBar) {}

  // Reads the notes of a line, and checks the length of each bar, which ends with the word "|".
  void Read(std::istream& words) {
    float startOfBar = passage.beats;  // in beats, like the length of the passage so far
    for (std::string word; words >> word;) {
      if (word != "|") {
        ReadWord(word);
        continue;
      }
      const float beats = passage.beats - startOfBar;
      if (beats == 0) continue;  // A line may also have a | before its first bar.
      if (beats != beatsOfBar)
        throw std::runtime_error(fmt::format("bar {} has {} beats instead of {}",
                                             startOfBar / beatsOfBar + 1, beats, beatsOfBar));
      startOfBar = passage.beats;
    }
    if (passage.beats != startOfBar) throw std::runtime_error("the last bar has no | at its end");
  }

 private:
  // Reads a note, a pause or a sign. The file assets/music/README.md explains them.
  void ReadWord(std::string word) {
    if (const auto strength = StrengthOf(word)) return SetStrength(*strength);
    // From < or > on, the notes get louder or softer, up to the next mark such as "mf". That mark
    // decides which of both it is, so both signs are read in the same way.
    if (word == "<" || word == ">") return BeginChange();
    if (word == "%") return RepeatBar();
    // A slur is written in brackets, as in "(5 6 1')".
    const bool beginsSlur = word.front() == '(', endsSlur = word.back() == ')';
    if (beginsSlur) word.erase(0, 1);
    if (endsSlur) word.pop_back();
    if (word == "-") {
      Prolong();  // makes the last note a beat longer
    } else {
      const Word notes = WordReader(word, keynote).Read();
      for (const Note& note : notes.notes)
        if (!Instrument::CanPlay(part, note.pitch))
          throw std::runtime_error(fmt::format("the {} can't play {}", part, word));
      AddNotes(notes);
    }
    // This is for the next note. A slurred note grows out of the one before it: the first note
    // within the brackets doesn't, but the last one does.
    passage.isSlurred = (passage.isSlurred || beginsSlur) && !endsSlur;
  }

  // Adds notes that begin together, or a pause, at the end of what has been read.
  void AddNotes(Word word) {
    passage.lastWord = passage.notes.size();  // A "-" prolongs all notes from this one on.
    if (passage.isSlurred && !word.notes.empty()) word.notes.front().isSlurred = true;
    for (Note& note : word.notes) {
      note.beat += passage.beats;  // Until now, it was counted from the beginning of the word.
      note.strength = passage.strength;
      passage.notes.push_back(note);
    }
    passage.beats += word.beats;
  }

  // Makes the last notes, or the last pause, a beat longer.
  void Prolong() {
    for (size_t i = passage.lastWord; i < passage.notes.size(); ++i) ++passage.notes[i].beats;
    ++passage.beats;
  }

  // Adds the notes of the last bar once more. The sign % stands for this.
  void RepeatBar() {
    const float startOfBar = passage.beats - beatsOfBar;
    if (startOfBar < 0) throw std::runtime_error("there is no bar before %");
    const auto isInBar = [=](const Note& note) { return note.beat >= startOfBar; };
    const auto first = std::ranges::find_if(passage.notes, isInBar);
    std::vector<Note> repeated(first, passage.notes.end());
    for (Note& note : repeated) note.beat += beatsOfBar;
    passage.notes.insert(passage.notes.end(), repeated.begin(), repeated.end());
    passage.beats += beatsOfBar;
    passage.lastWord = passage.notes.size();  // A "-" prolongs none of these notes.
  }

  // From here to the next mark, the notes become louder or softer step by step.
  void BeginChange() { passage.changeFrom = passage.notes.size(); }
  // Sets how loud the next notes are. If there was a < or > before, the notes since then become
  // louder or softer step by step, from the old strength to the new one.
  void SetStrength(float value) {
    const size_t end = passage.notes.size();
    const size_t begin = passage.changeFrom.value_or(end);  // the first note after the < or >
    for (size_t i = begin; i < end; ++i) {
      const float progress = static_cast<float>(i - begin) / (end - begin);
      passage.notes[i].strength = std::lerp(passage.strength, value, progress);
    }
    passage.changeFrom.reset();
    passage.strength = value;
  }

  const std::string& part;
  Passage& passage;
  const float keynote, beatsOfBar;
};

class ScoreReader {
 public:
  // Reads a whole score. Its lines define sections, and say in which order they are played. So the
  // sections are put together at the end.
  Score Read(std::string_view text) {
    std::istringstream lines{std::string(text)};
    for (std::string line; std::getline(lines, line);) {
      ++lineNumber;
      try {
        ReadLine(line);
      } catch (const std::exception& mistake) {
        Fail(lineNumber, mistake.what());
      }
    }
    Score score;
    for (const std::string& name : order) score.Append(SectionNamed(name));
    if (score.beats == 0) Fail(lineNumber, "there is nothing to play");
    return score;
  }

 private:
  [[noreturn]] static void Fail(int line, const std::string& mistake) {
    throw std::runtime_error(fmt::format("line {}: {}", line, mistake));
  }

  // Reads a line, whose first word says what it is: a setting such as "tempo 68", which also holds
  // for the next sections, the beginning of a section, or an instrument with the notes that it
  // plays in this section.
  void ReadLine(const std::string& line) {
    std::istringstream words(line);
    std::string first;
    words >> first;
    const bool isComment = first.starts_with('#');
    if (first.empty() || isComment) return;
    if (first == "order") {
      lineOfOrder = lineNumber;  // for the message about an unknown section
      for (std::string name; words >> name;) order.push_back(name);
    } else if (first == "keynote") {
      keynote = ReadNumber(words);
    } else if (first == "beats") {
      beatsOfBar = ReadNumber(words);
    } else if (first == "tempo") {
      tempo = ReadNumber(words);
    } else if (first == "section") {
      std::string name;
      words >> name;
      section = &sections[name];
      *section = {.line = lineNumber, .tempo = tempo};
    } else if (section && Instrument::Exists(first)) {
      Passage& passage = section->passages[first];
      LineReader(first, passage, keynote, beatsOfBar).Read(words);
      section->beats = std::max(section->beats, passage.beats);
    } else {
      throw std::runtime_error("what does " + first + " mean?");
    }
  }

  static float ReadNumber(std::istream& words) {
    float number = 0;
    if (!(words >> number) || number <= 0) throw std::runtime_error("a number is missing");
    return number;
  }

  // Returns a section as a piece of its own. All instruments in it must play equally long.
  Score SectionNamed(const std::string& name) const {
    const auto found = sections.find(name);
    if (found == sections.end()) Fail(lineOfOrder, "there is no section " + name);
    const Section& section = found->second;
    Score score{.beats = section.beats, .sections = {{.tempo = section.tempo}}};
    for (const auto& [part, passage] : section.passages) {
      if (passage.beats != section.beats)
        Fail(section.line, fmt::format("{} has only {} of the section's {} beats", part,
                                       passage.beats, section.beats));
      score.parts.push_back({part, passage.notes});
    }
    return score;
  }

  int lineNumber = 0;
  float keynote = 261.63f, beatsOfBar = 4, tempo = 60;
  std::vector<std::string> order;
  int lineOfOrder = 0;
  std::map<std::string, Section> sections;
  Section* section = nullptr;  // whose lines are being read
};

}  // namespace

Score Score::Read(std::string_view text) {
  return ScoreReader().Read(text);
}

Score::Part& Score::PartOf(std::string_view name) {
  const auto part = std::ranges::find(parts, name, &Part::name);
  return part == parts.end() ? parts.emplace_back(Part{std::string(name), {}}) : *part;
}

// Adds a piece that is played after this one. So all of its beats move behind the end of this one.
void Score::Append(const Score& next) {
  for (Section section : next.sections) {
    section.beat += beats;
    sections.push_back(section);
  }
  for (const Part& part : next.parts) {
    std::vector<Note>& notes = PartOf(part.name).notes;
    for (Note note : part.notes) {
      note.beat += beats;
      notes.push_back(note);
    }
  }
  beats += next.beats;
}
