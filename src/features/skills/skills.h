#pragma once

struct QuantityOffer;

// The skills of the main character, his heavenly books and his second body, the dao wombs of his
// partners, the masters of the strange arts, and the trial of divine abilities.
void RegisterSkills();

// Asking all masters of the strange arts at once.
QuantityOffer Consulting();

// Its pieces.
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
