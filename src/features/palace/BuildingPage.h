#pragma once

#include "engine/Shared.h"
#include "ui/BaseUI.h"
#include "ui/Rows.h"

struct JIanZaoData;
struct JianZaoInfo;

// One thing that the next level costs, beside how much of it the player has.
class XiaoHaoItem final : public Component {
 public:
  enum { Anima = -1, Stones = -2 };  // other values are indices in the row's list of items
  void SetInfo(const JIanZaoData& row, int index);

 private:
  Label name{this, "name"};
  Label count{this, "count"};
  Bar bar{this, "Slider"};
};

// What a building does now, what its next level would do, and what that costs.
class BuildingFacts final : public Component {
 public:
  void SetInfo(const JianZaoInfo& building, bool tellsHighest = false);
  void Clear();

 private:
  Label playerName{this, "line/#playerName"};
  Label animaValue{this, "line/#animaValue"};
  Label newEffect{this, "#newEffect"};
  Label nextEffect{this, "#nextEffect"};
  Rows<XiaoHaoItem> items{this, "items"};
};

// The base of the pages of single buildings. It keeps the building's id and not its record, because
// the server sends a new record with each change.
class BuildingPage : public BaseUI {
 protected:
  // `usual` is the building that is shown when the page is opened without a parameter.
  explicit BuildingPage(int usual) : id(usual) {}

  void OnCreate() override;
  void OnShow(Any building, Any param2, Args args) override;
  void OnUpdateShow(Any param1, Args args) override;
  virtual void Draw(const JianZaoInfo& building) = 0;
  virtual void Clear() = 0;  // called when there is no such building

  Shared<JianZaoInfo> Building() const;
  std::string WhyNotRaised() const;
  void Raise() const;
  void PullDown();  // asks first, and closes the page

 private:
  int id;
};
