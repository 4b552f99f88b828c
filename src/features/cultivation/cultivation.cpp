/*
 * Registers the character panel, made with gameScene, and then calls the functions that register
 * the feature's other windows.
 */
#include "features/cultivation/cultivation.h"

#include "core/scenes.h"
#include "features/cultivation/CharacterPanelUI.h"

void RegisterCultivation() {
  MyLauncher::Add<CharacterPanelUI>("CharacterPanelUI", "角色").MadeWith(gameScene);
  RegisterProInfo();
  RegisterShengji();
  RegisterCostumes();
  RegisterIdentity();
}
