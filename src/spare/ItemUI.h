#pragma once

#include <any>

#include "ui/ItemIcon.h"
#include "ui/ZRController.h"

// The base class of cells that show one item, such as an offer in a shop.
class ItemUI : public Component {
 public:
  void SetInfo(std::any shown, const std::any& param1 = {}, const std::any& param2 = {}) {
    data = std::move(shown);
    onSetInfo(param1, param2);
  }
  void HideInfo() {
    data.reset();
    onHideInfo();
  }
  const std::any& Data() const { return data; }

  // A ZRController changes the look of the cell. Returns the one with this name, or null.
  ZRController* GteZRController(const std::string& name) const;

 protected:
  virtual void onSetInfo(const std::any& /*param1*/, const std::any& /*param2*/) {}
  virtual void onHideInfo() {}

 private:
  std::any data;
};

class ItemInventory final : public ItemUI {
 public:
  void onClick(Callback<> action);  // replaces the last action
  void SetDesc(const std::string& text) { _desc.SetText(text); }
  void SetName(const std::string& text) { _textName.SetText(text); }

 private:
  void onSetInfo(const std::any& param1, const std::any& param2) override;
  void onHideInfo() override;

  ItemIcon _icon{this, "icon"};
  Label _textName{this, "textName"};
  Label _desc{this, "desc"};
  Button _btn{this, "", [this] { clicked(); }};
  Callback<> clicked;
};

// The heading above the ancient treasures (gubao) of one quality.
class ItemTagGuBao final : public ItemUI {
 private:
  void onSetInfo(const std::any& treasures, const std::any& param2) override;

  Label title{this, "title"};
};

// A cell with an item and its count, for lists of rewards.
class ItemShowIcon final : public Component {
 public:
  void SetInfo(int id, int duihuannum);
  void Hide() { Object().SetActive(false); }

 private:
  ItemIcon titleIcon{this, "Image"};
  Label nameText{this, "Text"};
};
