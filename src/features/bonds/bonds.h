#pragma once

// Masters and pupils, love and marriage, outings, children, and nights beneath the stars.
void RegisterBonds();

// Called by RegisterBonds.
void AddBondQuestions();
void RegisterSchool();     // a master, or pupils of one's own
void RegisterShiTuBoss();  // the bosses that both may fight
void RegisterLovers();     // the couple, from the first question to the wedding
void RegisterCoupleBag();
void RegisterCoupleBosses();
void RegisterOutings();  // and what else a couple does together
void RegisterLocks();
void RegisterBirth();
void RegisterChild();
void RegisterStars();
