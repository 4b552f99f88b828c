#pragma once

#include "config/worldmap.h"
#include "features/ruins/ruins.h"
#include "player/OfRole.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/TextLog.h"

struct CastleNpcData;

// Requests to leave the ruin. After a lost fight, the player leaves without his finds.
void OnClosaeBtnClick();
// Request to explore what is on a cell, or the event that a person's `words` trigger there.
void ExploreTile(const TileData& tile);
void RequestEventOf(const CastleNpcData& person, int words);

// The bar above the map, with the player's health and the button to leave the ruin.
class TileInfoPanel final : public SinglePanel<TileInfoPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override;
  static void OnBackBtnClick();

  Image photo{this, "photo"};
  Label nameText{this, "nameText"};
  Label hpText{this, "hpText"};
  Label mapText{this, "mapText"};
  Label posText{this, "posText"};
  Label bagText{this, "bagText"};
  Label jingliText{this, "jingliText"};
  Button fightBtn{this, "keys/fightBtn", [] { MyLauncher::Show("YijiComBatInfoTextPanel"); },
                  "战况"};
  Button beibaoBtn{this, "keys/beibaoBtn", [] { MyLauncher::Show("TilePackagePanel"); }, "行囊"};
  Button backBtn{this, "keys/huichengBtn", [] { OnBackBtnClick(); }, "回城"};
};

// Shows a person whom the player has met in a ruin and can talk to.
class TileNpcItemUI final : public Component {
 public:
  void SetInfo(const CastleNpcData* person) const;
  void SetChosen(bool isChosen) const { chosen.SetActive(isChosen); }

 private:
  Image icon{this, "icon"};
  Label name{this, "name"};
  Image chosen{this, "chosen"};
};

// The panel below the map, where the player explores what is on his cell.
class TileEventPanel final : public SinglePanel<TileEventPanel> {
 public:
  void Show(const std::vector<int32_t>& people, const TileData* tile);
  void ShowGround() { Show({}, nullptr); }  // for a cell without people and objects
  void UpdateShow() override;

 private:
  using Panel::Show;
  void OnCreate() override;
  void OnFrame(float seconds) override;
  void OnPersonClick(int index);
  void OnProbeBtnClick();
  void Explore();
  void AnswerPerson();
  void CarryOutAnswer(const CastleNpcData& person, const npcDialogueData& words);
  void ShowPlace();

  Label title{this, "title"};
  Label desc{this, "desc"};
  Rows<TileNpcItemUI> listNpc{this, "people", &TileEventPanel::OnPersonClick, 3};
  Button probeBtn{this, "probeBtn", &TileEventPanel::OnProbeBtnClick, "探索"};
  Group progress{this, "progress"};
  Bar slider{this, "progress/Slider"};

  std::vector<const CastleNpcData*> persons;
  const TileData* tile = nullptr;
  size_t gridIndex = 0;   // the index of the chosen person
  float sliderTime = -1;  // how long the player has been exploring, in seconds, or -1
};

// A window that shows the monsters' strength while the player holds a finger on them.
class FightInfoPanel final : public SinglePanel<FightInfoPanel> {
 public:
  void Show(const TileMonster& monster, Cell cell);

 private:
  using Panel::Show;
  void PlaceNear(Vec2 monsters) const;  // their place on the screen

  Group card{this, "card"};
  Label nameText{this, "card/nameBg/nameText"};
  Bar hpBar{this, "card/sliderList/qixueSlider/Slider"};
  Label hpText{this, "card/sliderList/qixueSlider/hpText"};
  Bar mpBar{this, "card/sliderList/zhenyuanSlider/Slider"};
  Label mpText{this, "card/sliderList/zhenyuanSlider/mapText"};
  Label xianyuanText{this, "card/sliderList/xianyuanSlider/xianyuanText"};
};

// The log of the fights in a ruin. Its lines survive when the panel is destroyed.
class YijiComBatInfoTextPanel final : public SinglePanel<YijiComBatInfoTextPanel> {
 public:
  static void Add(const std::string& line);
  static void AddSmall(const std::string& line);

 private:
  static constexpr size_t maxChatNums = 20;
  static inline OfRole<TextLog::Lines> lines;

  void OnCreate() override;

  Group list{this, "list"};
  Label none{this, "none"};
  TextLog log{this, "list", maxChatNums, *lines};
  Button closeBtn{this, "bg/closeBtn", [this] { Hide(); }};
};
