#pragma once

struct QuantityOffer;

void RegisterSkills();

// Returns the data for the dialog where the player chooses how often he asks his masters for
// advice.
QuantityOffer Consulting();

// RegisterSkills calls these functions.
void AddSkillQuestions();
void RegisterSkillPage();
void RegisterSkillLearning();
void RegisterHeavenlyBooks();
void RegisterBookPages();
void RegisterDharmaBody();
void RegisterBodyPage();
void RegisterCultivationOfBodies();
void RegisterBodySkills();
void RegisterWombs();
void RegisterComprehension();
void RegisterCustomizing();
void RegisterPairing();
void RegisterArtTrial();
void RegisterCrystalShop();
void RegisterStrangeArts();
