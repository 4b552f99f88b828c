/*
 * Registers the skill features by calling one setup function after the other.
 */
#include "features/skills/skills.h"

void RegisterSkills() {
  AddSkillQuestions();
  RegisterSkillPage();
  RegisterSkillLearning();
  RegisterHeavenlyBooks();
  RegisterDharmaBody();
  RegisterWombs();
  RegisterPairing();
  RegisterTrials();
  RegisterStrangeArts();
}
