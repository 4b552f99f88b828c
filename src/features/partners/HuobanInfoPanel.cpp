#include "features/partners/HuobanInfoPanel.h"

#include "config/character.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/guide/YinDaoManager.h"
#include "player/CharacterData.h"
#include "player/state/Find.h"
#include "rules/partnergrowth.h"
#include "rules/partnerrebirth.h"
#include "rules/realms.h"
#include "ui/Cost.h"
#include "ui/screen.h"

void HuobanInfoPanel::OnCreate() {
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::DaoLvShengJiBtn, shengjiBtn,
                               {this, &HuobanInfoPanel::OnShengjiBtnClick});
  UpdateOn({PlayerChange::Characters, PlayerChange::Skills, PlayerChange::Combat,
            PlayerChange::Level, PlayerChange::Title, PlayerChange::Bag});
  LinkItems(priceText.Object());
}

void HuobanInfoPanel::Show(int shownHero) {
  hero = shownHero;
  // Heroes who haven't joined the player have no attributes, so the page begins with their skills.
  menu.Choose(Player().characterData.contains(hero) ? Attributes : Skills);
  SinglePanel::Show();
}

// Shows a partner, or a stranger who hasn't joined the player yet.
void HuobanInfoPanel::UpdateShow() {
  const CharacterLocalInfo* row = Tables().characterLocalInfo.Find(hero);
  if (!row) return;
  characterData = Find(Player().characterData, hero);
  photoIcon.SetPicture(fmt::format("head {} {}", row->quality, row->name));
  if (characterData)
    ShowCard(*characterData);
  else
    ShowCardOfStranger(*row);

  using enum EquipType;
  size_t place = 0;  // `equips` has the same order
  for (const EquipType type : {Weapon, Cloth, MagicWeapon, MagicWeaponPart01, MagicWeaponPart02})
    equips[place++]->SetInventoryItem(type, characterData);
  figure.SetPicture("figure " + row->name);
  shengjiBtn.SetReady(characterData != nullptr);
  UpdateShowProInfo(menu.Chosen());
}

// Shows how far the partner has grown, and what he needs for the next level.
void HuobanInfoPanel::ShowCard(const CharacterData& partner) {
  std::string name = partner.config->name;
  if (partner.zhuanshengLv > 0) name += fmt::format("{}转", partner.zhuanshengLv);
  if (partner.jinhuaLv > 0) name += fmt::format("{}阶", partner.jinhuaLv);
  nameText.SetText(TextManager::SetQualityColor(name, partner.config->quality));
  priceText.SetText("");
  lvText.SetText("等级：{}/{}", partner.lv, partner.lvMax);
  jinhuaText.SetText("进化等阶：{}阶", partner.jinhuaLv);

  if (partner.lv < partner.lvMax)
    expText.SetText("还差{}金钱升级",
                    ToolManager::NumShow(LevelCost(partner.lv, partner.zhuanshengLv)));
  else if (partner.lvMax < LevelLimit(partner.jinhuaLv + 1))
    expText.SetText("进化可提升等级上限");
  else
    expText.SetText("已经达到等级上限");

  std::string stage = "未开启";  // the last stage of training for which he has enough points
  for (const auto [number, row] : Tables().characterXiulianData)
    if (partner.xiulianSkillPointNum >= row->value) stage = row->name + "阶段";
  xiulianLvText.SetText("修炼：" + stage);
  xiulianExpText.SetText("已投入修炼{}点", partner.xiulianSkillPointNum);
}

void HuobanInfoPanel::ShowCardOfStranger(const CharacterLocalInfo& row) {
  nameText.SetText(TextManager::SetQualityColor(row.name, row.quality));
  lvText.SetText("尚未激活");
  priceText.SetText(Cost().Items(row.inventoryIDs, row.inventoryNum).Lines());
  for (const Label* label : {&jinhuaText, &expText, &xiulianLvText, &xiulianExpText})
    label->SetText("");
}

// Shows the partner's attributes, skills or talents. A hero who hasn't joined has no attributes.
void HuobanInfoPanel::UpdateShowProInfo(int tab) {
  const bool showsAttributes = tab == Attributes && characterData;
  proScroll.SetActive(showsAttributes);
  notYet.SetActive(tab == Attributes && !characterData);
  skillScroll.SetActive(tab == Skills);
  tianfuScroll.SetActive(tab == Talents);
  if (!Tables().characterLocalInfo.Find(hero)) return;  // the page was opened without a hero
  Shared<CharacterData> shown = characterData;
  if (!shown) {  // a stranger's skills and talents are those with which he would join
    shown = std::make_shared<CharacterData>();
    shown->InitOneChracterToShow(hero, /*isSureNew=*/true);
  }
  if (showsAttributes) proScroll->Show(*shown);
  if (tab == Skills) skillScroll->Show(shown);
  if (tab == Talents) tianfuScroll->Show(*shown);
}

constexpr char notHere[] = "尚未激活该道侣";

void HuobanInfoPanel::OnShengjiBtnClick() {
  if (!characterData) return MessageManger::Show(notHere);
  ShowPartnerGrowth(characterData);
}

std::string HuobanInfoPanel::WhyNoTraining() const {
  if (!characterData) return notHere;
  return Player().jingjieLevel < GreatRealm::splitSpirit ? "境界达到分神期后开启！" : "";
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
