/*
 * Passes calls on to the setters of scene objects and texts, adding no logic.
 */
#pragma once

#include <string>

#include "engine/SceneObject.h"
#include "engine/Text.h"

class GameExtend {
 public:
  static void ZRSetActive(SceneObject& go, bool value) { go.SetActive(value); }
};

class TextExtend {
 public:
  static void ZRText(Text& label, std::string str) { label.Set(std::move(str)); }
};
