#pragma once

#include "engine/Shared.h"
#include "ui/BaseUI.h"
#include "ui/Rows.h"

struct JIanZaoData;
struct JianZaoInfo;

// One of the costs of a building's next level, such as 灵石：30/50 (spirit stones).
class XiaoHaoItem final : public Component {
 public:
  enum { Anima = -1, Stones = -2 };  // values from 0 are indices into the list of items
  void SetInfo(const JIanZaoData& row, int index);

 private:
  Image icon{this, "icon"};
  Label name{this, "name"};
  Label count{this, "count"};
  Bar bar{this, "Slider"};
};

// The part of a building's page with its effect and the cost of its next level.
class BuildingFacts final : public Component {
 public:
  void SetInfo(const JianZaoInfo& building, bool tellsHighest = false);
  void TellHindrance(const std::string& why);  // says why the building can't be raised, if it can't
  void Clear();

 private:
  Label playerName{this, "line/#playerName"};
  Label animaValue{this, "line/#animaValue"};
  Label newEffect{this, "#newEffect"};
  Label nextEffect{this, "#nextEffect"};
  Rows<XiaoHaoItem> items{this, "items"};
  Label hindrance{this, "#hindrance"};
};

// Base class of the pages for buildings. A page stores the building's id and no pointer, because
// each update from the server replaces the record.
class BuildingPage : public BaseUI {
 protected:
  // `usual` is the building that is shown when the page is opened without a parameter.
  explicit BuildingPage(int usual) : id(usual) {}

  void OnCreate() override;
  void OnShow(Any building, Any param2, Args args) override;
  void OnUpdateShow(Any param1, Args args) override;
  virtual void Draw(const JianZaoInfo& building) = 0;
  virtual void Clear() = 0;  // called instead of Draw if the building isn't built

  Shared<JianZaoInfo> Building() const;
  std::string WhyNotRaised() const;
  void Raise() const;
  void PullDown();  // asks the player, then demolishes the building and closes the page

 private:
  int id;
};
