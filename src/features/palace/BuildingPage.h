#pragma once

#include "engine/Shared.h"
#include "ui/BaseUI.h"
#include "ui/Rows.h"

struct JIanZaoData;
struct JianZaoInfo;

// One line of what the next level costs, beside what the player has.
class XiaoHaoItem final : public Component {
 public:
  enum { Anima = -1, Stones = -2 };  // the others are places in the row's list of items
  void SetInfo(const JIanZaoData& row, int index);

 private:
  Label name{this, "name"};
  Label count{this, "count"};
  Bar bar{this, "Slider"};
};

// What a building does, and what its next level would.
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

// The page of one building. Each change of it makes a new record, so the page keeps only its id.
class BuildingPage : public BaseUI {
 protected:
  // `usual` is the building when the page is opened by its name alone.
  explicit BuildingPage(int usual) : id(usual) {}

  void OnCreate() override;
  void OnShow(Any building, Any param2, Args args) override;
  void OnUpdateShow(Any param1, Args args) override;
  virtual void Draw(const JianZaoInfo& building) = 0;
  virtual void Clear() = 0;  // nothing is known of it

  Shared<JianZaoInfo> Building() const;
  std::string WhyNotRaised() const;
  void Raise() const;
  void PullDown();  // and closes the page

 private:
  int id;
};
