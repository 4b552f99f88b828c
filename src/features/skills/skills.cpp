#include "features/skills/skills.h"

// Registers all pages about the skills of the player and the abilities of his partners.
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
