#pragma once

// Masters and pupils, love and marriage, outings, children, and nights beneath the stars.
void RegisterBonds();

// Its parts.
void AddBondQuestions();
void RegisterSchool();     // a master, or pupils of one's own
void RegisterShiTuBoss();  // the bosses that both may fight
void RegisterLovers();     // the couple, from the first question to the wedding
void RegisterCoupleBag();
void RegisterCoupleBosses();
void RegisterOutings();  // and the other things that the two do together
void RegisterLocks();
void RegisterBirth();
void RegisterChild();
void RegisterStars();
