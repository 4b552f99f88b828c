/*
 * Registers the character panel, made with "003", and then the feature's other windows.
 */
#include "features/cultivation/CharacterPanelUI.h"
#include "features/cultivation/cultivation.h"

void RegisterCultivation() {
  MyLauncher::Add<CharacterPanelUI>("CharacterPanelUI", "角色").MadeWith("003");
  RegisterProInfo();
  RegisterShengji();
  RegisterCostumes();
  RegisterIdentity();
}
