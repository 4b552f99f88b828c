#include "features/cultivation/cultivation.h"

#include "features/cultivation/CharacterPanelUI.h"

void RegisterCultivation() {
  MyLauncher::Add<CharacterPanelUI>("CharacterPanelUI", "角色").MadeWith("003");
  RegisterProInfo();
  RegisterShengji();
  RegisterCostumes();
  RegisterIdentity();
}
