#pragma once

#include "engine/Shared.h"
#include "ui/OwnLook.h"
#include "ui/Rows.h"

struct MenPaiInfo;
struct MenPaiMemberInfo;

// A member in the list. A tap opens his profile.
class MenpaiMemberItemUI final : public Component {
 public:
  void SetData(const MenPaiMemberInfo& info);

 private:
  void OnBtnClick();

  Label nameText{this, "nameText"};
  Label jobText{this, "jobText"};
  Label weiwangText{this, "weiwangText"};
  Label powerText{this, "powerText"};
  Label timeText{this, "timeText"};
  Button btn{this, "", &MenpaiMemberItemUI::OnBtnClick};

  int id = 0;
};

// The members of a sect: those who are online first, then by post.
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
