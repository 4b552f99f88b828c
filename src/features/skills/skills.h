#pragma once

struct QuantityOffer;

// Registers the panels about skills: those of the main character, the heavenly books, the dharma
// body, the dao wombs of partners, the strange arts, and the trial of divine abilities.
void RegisterSkills();

// Returns the texts, the limit and the request for a dialog with a slider. There the player chooses
// how often he asks all masters of the strange arts (qishu, passive skills) for advice.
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
