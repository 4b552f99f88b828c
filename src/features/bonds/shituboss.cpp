// The bosses that a pupil summons and defeats, alone or with his master's help.

#include "config/boss.h"
#include "config/monster.h"
#include "core/ToolManager.h"
#include "features/bonds/bonds.h"
#include "features/bonds/shitu.h"
#include "features/bosses/attack.h"
#include "features/bosses/tuijian.h"
#include "features/combat/Fights.h"
#include "protocol/friends.h"
#include "rules/mentors.h"
#include "ui/BossCard.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The panel of a boss that a pupil has summoned.
class ShituShoulingPanel final : public SinglePanel<ShituShoulingPanel> {
 public:
  void Show(const ShiTuBossInfo& boss);
  void UpdateShow() override;
  // Updates the boss after the pupil or his master has fought it.
  void Hear(const ShiTuBossInfo& boss);

 private:
  using Panel::Show;

  void OnCreate() override {
    Notifier::Reg(PlayerChange::ShiTu, {this, &ShituShoulingPanel::FollowSchool});
  }
  void FollowSchool();
  void OnFightBtnClick();

  Label laiyuanText{this, "laiyuanBg/Text"};
  Nested<BossCard> card{this, "BossHp"};
  Label atkList{this, "atkListBg/Text"};
  Label desc01Text{this, "line/desc01Text"};
  Label desc02Text{this, "line/desc02Text"};
  Label desc03Text{this, "line/desc03Text"};
  Button fightBtn{this, "fightBtn", &ShituShoulingPanel::OnFightBtnClick, "挑战"};
  Button tijiaoBtn{this, "tijiaoBtn", [] { Model().CTosShiTuChuShi().ShowMask(); }, "出师"};

  ShiTuBossInfo l;
};

void ShituShoulingPanel::Show(const ShiTuBossInfo& boss) {
  l = boss;
  Panel::Show();
}

void ShituShoulingPanel::Hear(const ShiTuBossInfo& boss) {
  l = boss;
  if (IsShown()) UpdateShow();
}

void ShituShoulingPanel::FollowSchool() {
  const auto school = SchoolOfPlayer();
  if (!school) return;
  if (IsShown() && school->bSelfChuShi && l.actorID == Player().actorID) return Hide();
  if (const auto& own = school->selfBossInfo;
      own && own->actorID == l.actorID && own->bossConfigID == l.bossConfigID)
    return Hear(*own);
  const auto ofPupil = std::ranges::find(school->bossInfo, l.actorID, &ShiTuBossInfo::actorID);
  if (ofPupil != school->bossInfo.end()) Hear(*ofPupil);
}

void ShituShoulingPanel::UpdateShow() {
  const BossData* row = Tables().bossData.Find(l.bossConfigID);
  int number = 0, left = 0;  // the boss's position in the order, and how many bosses are left
  for (const auto [id, boss] : Tables().bossData) {
    if (boss->type != BossType::ShituBoss || id == graduationBoss) continue;
    number += id <= l.bossConfigID;
    left += id > l.bossConfigID || (id == l.bossConfigID && l.bossLeftHp > 0);
  }
  const Monster* monster = row ? MonsterOf(*row) : nullptr;
  const bool isDead = l.bossLeftHp < 1, isLast = l.bossConfigID == graduationBoss;
  laiyuanText.SetText("来源：师徒首领");
  fightBtn.SetActive(monster && !isDead);
  tijiaoBtn.SetActive(monster && isDead && l.actorID == Player().actorID);
  atkList.SetText("师父伤害：{}\n徒弟伤害：{}", l.shifuDamage, l.tudiDamage);
  desc01Text.SetText(isLast ? "不限制次数，只能自己挑战！"
                            : fmt::format("当前序列：{}号首领", number));
  desc02Text.SetText(isLast ? "主动出师，徒弟和师傅的奖励都将更丰厚！"
                            : fmt::format("剩余首领：{}，下一首领序列级可挑战", left));
  desc03Text.SetText(isLast
                         ? fmt::format("首领为出师首领，每天登陆降低最大气血{}%，最低降低为1血。",
                                       graduationBossFades)
                         : "如果你感觉怪物难度太大，可以联系师傅助你一臂之力");
  if (!monster) return card->Clear("首领尚未现身");
  card->Show(*row, {.hp = l.bossLeftHp,
                    .name = fmt::format("{}级 {}", monster->monsterLv, monster->name),
                    .hpText = fmt::format("剩余气血值：{}", l.bossLeftHp)});
}

void ShituShoulingPanel::OnFightBtnClick() {
  if (!IsFreeForBoss() || IsHindered({{l.bossLeftHp < 1, "首领已经死亡，无法攻击"}})) return;
  const auto fight = Fights::OnYuanZhuBossBtnClick(l.bossConfigID, l.actorID);
  if (!fight) return;
  if (Panel* hub = MyUiManger::GetUI("ShiTuPanel")) hub->Hide();
  Hide();
  fight.Watch();
}

ShiTuBossInfo lastTold;

}  // namespace

void RaiseShiTuBoss(bool isGraduation) {
  Model().CTosCreateShiTuBoss(isGraduation).Then({&Model(), [] {
                                                    ShituShoulingPanel::Instance().Show(lastTold);
                                                  }});
}

void ShowBossesOfPupils() {
  const auto school = SchoolOfPlayer();
  std::vector<TuiJianItem> list;
  for (const ShiTuBossInfo& boss : school ? school->bossInfo : std::vector<ShiTuBossInfo>()) {
    const BossData* row = Tables().bossData.Find(boss.bossConfigID);
    if (!row) continue;
    const auto pupil = std::ranges::find(school->tudiInfo, boss.actorID, &ShiTuInfo::actorID);
    list.push_back(
        {.pos = int(list.size()) + 1,
         .serchId = fmt::format("{}_{}", boss.actorID, boss.bossConfigID),
         .name = fmt::format("{}，剩余血量：{}", row->name, ToolManager::NumShow(boss.bossLeftHp)),
         .caption = pupil == school->tudiInfo.end() ? "" : "创建者：" + PlayerName(pupil->name),
         .chosen = {&Model(), [boss] { ShituShoulingPanel::Instance().Show(boss); }}});
  }
  TuijianPanel::Instance().Show(std::move(list));
}

// RaiseShiTuBoss shows lastTold later.
void LogicModel::STocUpdateShiTuBossInfo(const TocUpdateShiTuBossInfo& reply) {
  if (!reply.info) return;
  lastTold = *reply.info;
  if (ShituShoulingPanel::_instance) ShituShoulingPanel::_instance->Hear(lastTold);
}

void LogicModel::STocCreateShiTuBoss(const TocCreateShiTuBoss&) {}

void RegisterShiTuBoss() {
  MyLauncher::Add<ShituShoulingPanel>("ShituBossPanel", "师徒首领");
}
