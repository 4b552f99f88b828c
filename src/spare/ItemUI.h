#pragma once

#include <any>

#include "ui/ItemIcon.h"
#include "ui/ZRController.h"

// Base of the small cells that show one thing each, such as what a shop sells. A row of Rows<T>
// needs no base: this is for cells that others refresh without knowing what they are.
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

  // The one of that name on the cell itself, or none.
  ZRController* GteZRController(const std::string& name) const;

 protected:
  virtual void onSetInfo(const std::any& /*param1*/, const std::any& /*param2*/) {}
  virtual void onHideInfo() {}

 private:
  std::any data;
};

// An owned item with its name and a description.
class ItemInventory final : public ItemUI {
 public:
  void onClick(Callback<> action);  // in place of the one before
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

// The heading above the ancient treasures of one grade, which are handed over by their ids.
class ItemTagGuBao final : public ItemUI {
 private:
  void onSetInfo(const std::any& treasures, const std::any& param2) override;

  Label title{this, "title"};
};

// An item and how many of it, in a list of rewards.
class ItemShowIcon final : public Component {
 public:
  void SetInfo(int id, int duihuannum);
  void Hide() { Object().SetActive(false); }

 private:
  ItemIcon titleIcon{this, "Image"};
  Label nameText{this, "Text"};
};
