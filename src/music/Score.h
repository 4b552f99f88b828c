#pragma once

#include <string>
#include <string_view>
#include <vector>

// A piece of music. assets/music/README.md explains how it is written.
struct Score {
  enum class Ornament { None, SlideUp, SlideDown, Vibrato, Tremolo };
  struct Note {
    float beat = 0, beats = 1;  // when it begins, and its length
    float pitch = 0;            // in hertz; 0 for the stroke of a drum
    float strength = 1;         // from 0 to 1
    bool isSlurred = false;     // grows out of the note before it
    Ornament ornament = Ornament::None;
  };
  struct Part {
    std::string name;  // of an instrument; "zither-left" is its second part
    std::vector<Note> notes;
  };
  struct Section {
    float beat = 0;    // when it begins
    float tempo = 60;  // in beats a minute
  };

  float beats = 0;  // the length of the piece
  std::vector<Part> parts;
  std::vector<Section> sections;

  // Throws an exception that names the line if there is a mistake.
  static Score Read(std::string_view text);

  Part& PartOf(std::string_view name);  // makes it if there is none
  void Append(const Score& next);       // a piece that is played after this one
};
