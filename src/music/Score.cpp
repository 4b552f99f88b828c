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
  float strength = 0.58f;  // of the next note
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

  Word Read() {
    if (Take('0')) {
      word.beats = ReadLength();
    } else {
      ReadNotes();
    }
    if (at != text.size()) Fail();
    return std::move(word);
  }

 private:
  // Reads a note such as "{35}6_", which has two short ones before it, or several such as "1,+5,",
  // which are plucked together.
  void ReadNotes() {
    constexpr float betweenGraces = 0.12f, betweenStrings = 0.03f;  // in beats
    std::vector<Note>& notes = word.notes;
    float begin = 0;
    if (Take('{'))
      for (; !Take('}'); begin += betweenGraces)
        notes.push_back({.beat = begin, .pitch = ReadPitch(), .isSlurred = begin > 0});
    const Score::Ornament ornament = ReadOrnament();
    notes.push_back(
        {.beat = begin, .pitch = ReadPitch(), .isSlurred = begin > 0, .ornament = ornament});
    while (Take('+')) {
      begin += betweenStrings;  // a hand plucks one after the other
      notes.push_back({.beat = begin, .pitch = ReadPitch(), .ornament = ornament});
    }
    word.beats = ReadLength();
    // The last one is at least as long as a short one, even if there are many before it.
    for (Note& note : notes) note.beats = std::max(word.beats - begin, betweenGraces);
  }

  Score::Ornament ReadOrnament() {
    using enum Score::Ornament;
    if (Take('/')) return SlideUp;
    if (Take('\\')) return SlideDown;
    if (Take('~')) return Vibrato;
    return Take('*') ? Tremolo : None;
  }

  float ReadPitch() {
    if (Take('x')) return 0;  // a drum
    float semitones = Take('#') ? 1 : Take('b') ? -1 : 0;
    static constexpr float scale[] = {0, 2, 4, 5, 7, 9, 11};
    if (at == text.size() || text[at] < '1' || text[at] > '7') Fail();
    semitones += scale[text[at++] - '1'];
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

  void Read(std::istream& words) {
    float bar = passage.beats;
    for (std::string word; words >> word;)
      if (word != "|") {
        ReadWord(word);
      } else if (passage.beats != bar) {  // not the sign before the first bar
        if (passage.beats - bar != beatsOfBar)
          throw std::runtime_error(fmt::format("bar {} has {} beats instead of {}",
                                               bar / beatsOfBar + 1, passage.beats - bar,
                                               beatsOfBar));
        bar = passage.beats;
      }
    if (passage.beats != bar) throw std::runtime_error("the last bar has no | at its end");
  }

 private:
  // Reads a note, a pause or a sign. The file assets/music/README.md explains them.
  void ReadWord(std::string word) {
    if (const auto strength = StrengthOf(word)) return SetStrength(*strength);
    // Both signs mean the same here, since the next strength decides whether it gets louder.
    if (word == "<" || word == ">") return BeginChange();
    if (word == "%") return RepeatBar();
    const bool beginsSlur = word.front() == '(', endsSlur = word.back() == ')';
    if (beginsSlur) word.erase(0, 1);
    if (endsSlur) word.pop_back();
    if (word == "-") {
      Prolong();
    } else {
      const Word notes = WordReader(word, keynote).Read();
      for (const Note& note : notes.notes)
        if (!Instrument::CanPlay(part, note.pitch))
          throw std::runtime_error(fmt::format("the {} can't play {}", part, word));
      AddNotes(notes);
    }
    // Set only now, because a slurred note grows out of the one before it: the first note within
    // the brackets doesn't, but the last one does.
    isSlurred = (isSlurred || beginsSlur) && !endsSlur;
  }

  void AddNotes(Word word) {
    lastWord = passage.notes.size();
    if (isSlurred && !word.notes.empty()) word.notes.front().isSlurred = true;
    for (Note& note : word.notes) {
      note.beat += passage.beats;
      note.strength = passage.strength;
      passage.notes.push_back(note);
    }
    passage.beats += word.beats;
  }

  // Makes the last notes, or the last pause, a beat longer.
  void Prolong() {
    for (size_t i = lastWord; i < passage.notes.size(); ++i) ++passage.notes[i].beats;
    ++passage.beats;
  }

  void RepeatBar() {
    const float bar = passage.beats - beatsOfBar;
    if (bar < 0) throw std::runtime_error("there is no bar before %");
    const auto first = std::ranges::find_if(passage.notes, [&](auto& n) { return n.beat >= bar; });
    std::vector<Note> again(first, passage.notes.end());
    for (Note& note : again) note.beat += beatsOfBar;
    passage.notes.insert(passage.notes.end(), again.begin(), again.end());
    passage.beats += beatsOfBar;
    lastWord = passage.notes.size();
  }

  // From here to the next mark, the notes become louder or softer step by step.
  void BeginChange() { changeFrom = passage.notes.size(); }
  // Sets how loud the next notes are. Those after a < or > change step by step up to this strength.
  void SetStrength(float value) {
    const size_t end = passage.notes.size(), begin = changeFrom.value_or(end);
    for (size_t i = begin; i < end; ++i)
      passage.notes[i].strength =
          std::lerp(passage.strength, value, static_cast<float>(i - begin) / (end - begin));
    changeFrom.reset();
    passage.strength = value;
  }

  const std::string& part;
  Passage& passage;
  const float keynote, beatsOfBar;
  bool isSlurred = false;
  size_t lastWord = 0;  // its first note; the next "-" makes all of them longer
  std::optional<size_t> changeFrom;
};

class ScoreReader {
 public:
  Score Read(std::string_view text) {
    std::istringstream lines{std::string(text)};
    for (std::string line; std::getline(lines, line);) {
      ++number;
      try {
        ReadLine(line);
      } catch (const std::exception& mistake) {
        Fail(number, mistake.what());
      }
    }
    Score score;
    for (const std::string& name : order) score.Append(Find(name));
    if (score.beats == 0) Fail(number, "there is nothing to play");
    return score;
  }

 private:
  [[noreturn]] static void Fail(int line, const std::string& mistake) {
    throw std::runtime_error(fmt::format("line {}: {}", line, mistake));
  }

  void ReadLine(const std::string& line) {
    std::istringstream words(line);
    std::string first;
    if (!(words >> first) || first.starts_with('#')) return;
    if (first == "order") {
      lineOfOrder = number;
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
      *section = {.line = number, .tempo = tempo};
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

  // Returns a section as a piece of its own.
  Score Find(const std::string& name) const {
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

  int number = 0;  // of the line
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
