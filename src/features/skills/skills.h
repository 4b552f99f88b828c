#pragma once

struct QuantityOffer;

// Registers all panels where the player learns or improves skills: those of his main character, of
// his partners, and of the spirit bodies that he trains.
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
