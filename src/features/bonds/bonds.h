#pragma once

void RegisterBonds();

// Called by RegisterBonds.
void AddBondQuestions();
void RegisterSchool();     // masters and pupils
void RegisterShiTuBoss();  // the bosses that a pupil and his master fight
void RegisterLovers();     // from choosing a lover to the wedding
void RegisterCoupleBag();
void RegisterCoupleBosses();
void RegisterOutings();  // activities of a couple, such as outings
void RegisterLocks();
void RegisterBirth();
void RegisterChild();
void RegisterStars();
