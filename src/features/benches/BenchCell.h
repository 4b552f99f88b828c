#pragma once

#include "ui/ItemIcon.h"

// A small slot that shows a gem, a soul or a material.
class BenchCell final : public Component {
 public:
  void Set(const std::string& name, const std::string& more = {}, bool isChosen = false) {
    text.SetText(name);
    note.SetText(more);
    note.SetActive(!more.empty());
    check.SetActive(isChosen);
  }
  const ItemIcon& Icon() const { return icon; }

 private:
  // Without this, the player might see no reaction to his tap until the server replies.
  void OnCreate() override { Object().GetOrAdd<TouchArea>().isShrinking = true; }

  ItemIcon icon{this, "icon"};
  Label text{this, "text"};
  Label note{this, "note"};
  Image check{this, "check"};
};
