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
  void Show(const ShiTuBossInfo& boss) {
    l = boss;
    Panel::Show();
  }
  void UpdateShow() override;
  // Updates the boss after the pupil or his master has fought it.
  void TakeOver(const ShiTuBossInfo& boss) {
    l = boss;
    if (IsShown()) UpdateShow();
  }

 private:
  using Panel::Show;

  void OnCreate() override {
    Notifier::Reg(PlayerChange::ShiTu, {this, &ShituShoulingPanel::FollowSchool});
  }
  void FollowSchool();
  void TellAboutGraduation() const;
  void TellPlaceInOrder(const ShiTuBossInfo& shown) const;
  void OnFightBtnClick();

  Label laiyuanText{this, "laiyuanBg/Text"};
  Nested<BossCard> card{this, "BossHp"};
  Label atkList{this, "atkListBg/Text"};
  Label desc01Text{this, "line/desc01Text"};
  Label desc02Text{this, "line/desc02Text"};
  Label desc03Text{this, "line/desc03Text"};
  Button fightBtn{this, "fightBtn", &ShituShoulingPanel::OnFightBtnClick, "挑战"};
  Button tijiaoBtn{this, "tijiaoBtn", [] { Model().CTosShiTuChuShi().ShowMask(); }, "出师"};

  ShiTuBossInfo l;  // the boss that is shown
};

// Shows the boss's new state. If it is the player's own, and he has graduated, closes the page.
void ShituShoulingPanel::FollowSchool() {
  const auto school = SchoolOfPlayer();
  if (!school) return;
  const ShiTuBossInfo& shown = l;
  const bool hasGraduated = school->bSelfChuShi;
  if (IsShown() && hasGraduated && shown.actorID == Player().actorID) return Hide();
  // The player can have summoned several bosses, and `own` is only the last one. But of each pupil,
  // he always sees a single boss, so a new one replaces the old one on this page.
  const auto& own = school->selfBossInfo;
  if (own && own->actorID == shown.actorID && own->bossConfigID == shown.bossConfigID)
    return TakeOver(*own);
  const auto ofPupil = std::ranges::find(school->bossInfo, shown.actorID, &ShiTuBossInfo::actorID);
  if (ofPupil != school->bossInfo.end()) TakeOver(*ofPupil);
}

// Shows a boss whom a pupil must defeat, and whom his master can attack, too.
void ShituShoulingPanel::UpdateShow() {
  const ShiTuBossInfo& shown = l;
  const BossData* row = Tables().bossData.Find(shown.bossConfigID);
  const Monster* monster = row ? MonsterOf(*row) : nullptr;
  const bool isDead = shown.bossLeftHp < 1;
  laiyuanText.SetText("来源：师徒首领");
  fightBtn.SetActive(monster && !isDead);
  tijiaoBtn.SetActive(monster && isDead && shown.actorID == Player().actorID);
  atkList.SetText("师父伤害：{}\n徒弟伤害：{}", shown.shifuDamage, shown.tudiDamage);
  if (shown.bossConfigID == graduationBoss)
    TellAboutGraduation();
  else
    TellPlaceInOrder(shown);
  if (!monster) return card->Clear("首领尚未现身", "师徒首领");
  card->Show(*row, {.hp = shown.bossLeftHp,
                    .name = fmt::format("{}级 {}", monster->monsterLv, monster->name),
                    .hpText = fmt::format("剩余气血值：{}", shown.bossLeftHp)});
}

void ShituShoulingPanel::TellAboutGraduation() const {
  desc01Text.SetText("不限制次数，只能自己挑战！");
  desc02Text.SetText("主动出师，徒弟和师傅的奖励都将更丰厚！");
  desc03Text.SetText("首领为出师首领，每天登陆降低最大气血{}%，最低降低为1血。",
                     graduationBossFades);
}

// A pupil fights his bosses one after the other, in the order of their ids.
void ShituShoulingPanel::TellPlaceInOrder(const ShiTuBossInfo& shown) const {
  int number = 0, left = 0;
  for (const auto [id, boss] : Tables().bossData) {
    if (boss->type != BossType::ShituBoss || id == graduationBoss) continue;
    if (id <= shown.bossConfigID) ++number;
    const bool isDefeated =
        id < shown.bossConfigID || (id == shown.bossConfigID && shown.bossLeftHp < 1);
    if (!isDefeated) ++left;
  }
  desc01Text.SetText("当前序列：{}号首领", number);
  desc02Text.SetText("剩余首领：{}，下一首领序列级可挑战", left);
  desc03Text.SetText("如果你感觉怪物难度太大，可以联系师傅助你一臂之力");
}

// Attacks the boss. If the fight can begin, closes the panels that would hide it.
void ShituShoulingPanel::OnFightBtnClick() {
  const ShiTuBossInfo& boss = l;
  if (!IsFreeForBoss() || IsHindered({{boss.bossLeftHp < 1, "首领已经死亡，无法攻击"}})) return;
  const auto fight = Fights::OnYuanZhuBossBtnClick(boss.bossConfigID, boss.actorID);
  if (!fight) return;
  if (Panel* hub = MyUiManger::GetUI("ShiTuPanel")) hub->Hide();
  Hide();
  fight.Watch();
}

ShiTuBossInfo lastTold;

void ShowRaisedBoss() {
  ShituShoulingPanel::Instance().Show(lastTold);
}

}  // namespace

void RaiseNextBoss() {
  Model().CTosCreateShiTuBoss(/*bChuShiBoss=*/false).Then({&Model(), ShowRaisedBoss});
}
void RaiseGraduationBoss() {
  Model().CTosCreateShiTuBoss(/*bChuShiBoss=*/true).Then({&Model(), ShowRaisedBoss});
}

// Lists the bosses of the player's pupils. A tap on one opens its panel, where he can attack it.
void ShowBossesOfPupils() {
  const auto school = SchoolOfPlayer();
  if (!school) return TuijianPanel::Instance().Show({});
  std::vector<TuiJianItem> list;
  for (const ShiTuBossInfo& boss : school->bossInfo) {
    const BossData* row = Tables().bossData.Find(boss.bossConfigID);
    if (!row) continue;
    const auto pupil = std::ranges::find(school->tudiInfo, boss.actorID, &ShiTuInfo::actorID);
    list.push_back(
        {.pos = int(list.size()) + 1,
         .serchId = fmt::format("{}_{}", boss.actorID, boss.bossConfigID),
         .boss = row->name,
         .name = fmt::format("{}，剩余血量：{}", row->name, ToolManager::NumShow(boss.bossLeftHp)),
         .caption = pupil == school->tudiInfo.end() ? "" : "创建者：" + PlayerName(pupil->name),
         .chosen = {&Model(), [boss] { ShituShoulingPanel::Instance().Show(boss); }}});
  }
  TuijianPanel::Instance().Show(std::move(list));
}

// ShowRaisedBoss shows lastTold later.
void LogicModel::STocUpdateShiTuBossInfo(const TocUpdateShiTuBossInfo& reply) {
  if (!reply.info) return;
  lastTold = *reply.info;
  if (ShituShoulingPanel::_instance) ShituShoulingPanel::_instance->TakeOver(lastTold);
}

void LogicModel::STocCreateShiTuBoss(const TocCreateShiTuBoss&) {}

void RegisterShiTuBoss() {
  MyLauncher::Add<ShituShoulingPanel>("ShituBossPanel", "师徒首领");
}
