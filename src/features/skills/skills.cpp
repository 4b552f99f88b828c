/*
 * Runs the setup functions of the skill features, which add confirm dialogs, item uses, panels and
 * handlers for server replies.
 */
#include "features/skills/skills.h"

void RegisterSkills() {
  AddSkillQuestions();
  RegisterSkillPage();
  RegisterSkillLearning();
  RegisterHeavenlyBooks();
  RegisterBookPages();
  RegisterDharmaBody();
  RegisterBodyPage();
  RegisterCultivationOfBodies();
  RegisterBodySkills();
  RegisterWombs();
  RegisterComprehension();
  RegisterCustomizing();
  RegisterPairing();
  RegisterArtTrial();
  RegisterCrystalShop();
  RegisterStrangeArts();
}
