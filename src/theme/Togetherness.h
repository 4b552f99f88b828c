#pragma once

#include <string_view>

class Brush;

// Pictures for couples.
// A padlock in the shape of a heart. If `state` is "broken", it has a crack.
void PaintHeartLock(Brush& brush, std::string_view state);
// What a couple can do together. The words are its quality and its name, as in "2 镜湖".
void PaintOuting(Brush& brush, std::string_view words);
void PaintPoem(Brush& brush, std::string_view words);
