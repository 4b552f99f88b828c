#pragma once

struct QuantityOffer;

// The skills of the main character, his heavenly books and his two bodies, the dao wombs of his
// partners, the masters of the strange arts, and the trial of divine abilities.
void RegisterSkills();

// Returns the offer to ask all masters of the strange arts at once, as often as the player chooses.
QuantityOffer Consulting();

// RegisterSkills calls these.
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
