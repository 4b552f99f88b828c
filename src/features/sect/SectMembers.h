#pragma once

#include "engine/Shared.h"
#include "ui/OwnLook.h"
#include "ui/Rows.h"

struct MenPaiInfo;
struct MenPaiMemberInfo;

// A row in the list of a sect's members.
class MenpaiMemberItemUI final : public Component {
 public:
  void SetData(const MenPaiMemberInfo& info);

 private:
  void OnBtnClick();

  Image ground{this, ""};
  Image medal{this, "medal"};  // a sign for his office
  Label nameText{this, "nameText"};
  Label jobText{this, "jobText"};
  Label weiwangText{this, "weiwangText"};
  Label powerText{this, "powerText"};
  Label timeText{this, "timeText"};
  Button btn{this, "", &MenpaiMemberItemUI::OnBtnClick};

  int id = 0;
};

// The list of a sect's members. Those who are online come first.
class SectMembers final : public Component {
 public:
  void Show(const MenPaiInfo& sect);

 private:
  void FillRow(MenpaiMemberItemUI& row, int index);

  OwnLook look{this, "SectMembers"};
  Label zaixianText{this, "SectMembers/zaixianText"};
  LongRows<MenpaiMemberItemUI> list{this, "SectMembers/list", &SectMembers::FillRow};

  std::vector<Shared<MenPaiMemberInfo>> members;
};
