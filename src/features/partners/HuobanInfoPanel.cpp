#include "features/partners/HuobanInfoPanel.h"

#include "config/character.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/guide/YinDaoManager.h"
#include "player/CharacterData.h"
#include "rules/partnergrowth.h"
#include "rules/partnerrebirth.h"
#include "rules/realms.h"
#include "ui/screen.h"

void HuobanInfoPanel::OnCreate() {
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::DaoLvShengJiBtn, shengjiBtn,
                               {this, &HuobanInfoPanel::OnShengjiBtnClick});
  UpdateOn({PlayerChange::Characters, PlayerChange::Skills, PlayerChange::Combat,
            PlayerChange::Level, PlayerChange::Title});
}

void HuobanInfoPanel::Show(int shownHero) {
  hero = shownHero;
  // Heroes who haven't joined the player have no attributes, so the page begins with their skills.
  menu.Choose(Player().characterData.contains(hero) ? 0 : 1);
  SinglePanel::Show();
}

void HuobanInfoPanel::UpdateShow() {
  const CharacterLocalInfo* row = Tables().characterLocalInfo.Find(hero);
  if (!row) return;
  const auto owned = Player().characterData.find(hero);
  characterData = owned == Player().characterData.end() ? nullptr : owned->second;

  photoIcon.SetPicture(fmt::format("head {} {}", row->quality, row->name));
  std::string name = row->name, cost, stage = "未开启", points;
  int level = 0, most = 0, evolved = 0;
  if (characterData) {
    const CharacterData& partner = *characterData;
    level = partner.lv;
    most = partner.lvMax;
    evolved = partner.jinhuaLv;
    if (partner.zhuanshengLv > 0) name += fmt::format("{}转", partner.zhuanshengLv);
    if (evolved > 0) name += fmt::format("{}阶", evolved);
    cost = level >= most
               ? (most < LevelLimit(evolved + 1) ? "进化可提升等级上限" : "已经达到等级上限")
               : fmt::format("还差{}金钱升级",
                             ToolManager::NumShow(LevelCost(level, partner.zhuanshengLv)));
    for (const auto [number, step] : Tables().characterXiulianData)
      if (step->value <= partner.xiulianSkillPointNum) stage = step->name + "阶段";
    points = fmt::format("已投入修炼{}点", partner.xiulianSkillPointNum);
  }
  nameText.SetText(TextManager::SetQualityColor(name, row->quality));
  lvText.SetText(characterData ? fmt::format("等级：{}/{}", level, most) : "尚未激活");
  expText.SetText(cost);
  jinhuaText.SetText(characterData ? fmt::format("进化等阶：{}阶", evolved) : "");
  xiulianLvText.SetText(characterData ? "修炼：" + stage : "");
  xiulianExpText.SetText(points);

  using enum EquipType;
  size_t place = 0;
  for (const EquipType type : {Weapon, Cloth, MagicWeapon, MagicWeaponPart01, MagicWeaponPart02})
    equips[place++]->SetInventoryItem(type, characterData);
  shengjiBtn.SetReady(characterData != nullptr);
  UpdateShowProInfo(menu.Chosen());
}

void HuobanInfoPanel::UpdateShowProInfo(int index) {
  proScroll.SetActive(index == 0 && characterData);
  notYet.SetActive(index == 0 && !characterData);
  skillScroll.SetActive(index == 1);
  tianfuScroll.SetActive(index == 2);
  if (!Tables().characterLocalInfo.Find(hero)) return;
  Shared<CharacterData> shown = characterData;
  if (!shown) {
    shown = std::make_shared<CharacterData>();
    shown->InitOneChracterToShow(hero, true);
  }
  if (index == 0 && characterData) proScroll->Show(*shown);
  if (index == 1) skillScroll->Show(shown);
  if (index == 2) tianfuScroll->Show(*shown);
}

constexpr char notHere[] = "尚未激活该道侣";

void HuobanInfoPanel::OnShengjiBtnClick() {
  if (!characterData) return MessageManger::Show(notHere);
  ShowPartnerGrowth(characterData);
}

std::string HuobanInfoPanel::WhyNoTraining() const {
  constexpr int firstShedding = 46;
  if (!characterData) return notHere;
  return Player().jingjieLevel < firstShedding ? "境界达到分神期后开启！" : "";
}

std::string HuobanInfoPanel::WhyNoRebirth() const {
  if (!characterData) return notHere;
  return characterData->zhuanshengLv >= PartnerRebirth::last
             ? fmt::format("{}转暂时未开放！", PartnerRebirth::last + 1)
             : "";
}

std::string HuobanInfoPanel::WhyNoWomb() const {
  if (!characterData) return notHere;
  return characterData->zhuanshengLv < 1 ? "一转后开启" : "";
}

void RegisterPartnerSheet() {
  MyLauncher::Add<HuobanInfoPanel>("HuobanInfoPanel", "道侣");
}
