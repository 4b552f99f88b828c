#pragma once

#include <gtest/gtest.h>

#include "engine/MapView.h"
#include "engine/ScrollView.h"
#include "engine/Stage.h"
#include "engine/Text.h"

// Taps every widget in an object, even hidden ones. If a record is missing, a tap may do nothing,
// but the game must go on.
inline void TapAll(const SceneObject& object) {
  for (auto* area : object.AllBelow<TouchArea>())
    if (area->IsAlive()) area->tapped.Fire();
}

// Collects the texts in sight: those scrolled away don't count. If inPart is true, texts that are
// partly in sight count as well.
inline void CollectTexts(const SceneObject& object, Rect view, std::vector<const Text*>& into,
                         bool inPart = false) {
  if (!object.IsActive() || object.Alpha() <= 0) return;
  const Rect rect = object.ScreenRect();
  if (object.Get<ScrollView>() || object.Get<MapView>()) view = rect;
  const Text* text = object.Get<Text>();
  const bool isWhole = view.Contains(rect.min) && rect.Max().y <= view.Max().y;
  if (text && !text->Get().empty() && (isWhole || (inPart && view.Overlaps(rect))))
    into.push_back(text);
  for (const SceneObject* child : object.Children()) CollectTexts(*child, view, into, inPart);
}

// Returns where a text may have letters. Its lines have some space above and below them.
inline Rect LettersOf(const Text& text) {
  constexpr float space = 2;
  const Rect rect = text.Object().ScreenRect();
  return {rect.min + Vec2{0, space}, rect.size - Vec2{0, 2 * space}};
}

// Expects that no text of this object is cut off, beside the screen or under another one.
inline void ExpectReadable(const SceneObject& object) {
  constexpr float screenWidth = 640;
  // Lines have some space above and below their letters, so a label may be lower than its text.
  constexpr float partWithLetters = 0.75f;
  std::vector<const Text*> texts;
  CollectTexts(object, {{}, Stage::Get().screen.Size()}, texts);
  for (size_t i = 0; i < texts.size(); ++i) {
    const Rect rect = texts[i]->Object().ScreenRect();
    const Vec2 needed = texts[i]->PreferredSize(rect.size.x);
    EXPECT_LE(needed.y * partWithLetters, rect.size.y) << texts[i]->Path();
    EXPECT_TRUE(rect.min.x >= 0 && rect.Max().x <= screenWidth) << texts[i]->Path();
    for (size_t j = 0; j < i; ++j)
      EXPECT_FALSE(LettersOf(*texts[i]).Overlaps(LettersOf(*texts[j])))
          << texts[i]->Path() << " and " << texts[j]->Path();
  }
}
