#pragma once

// The maps of the adventure, and the map of the world with its places and people.
void RegisterMap();
// What the server answers about them; the door adds it.
void AddMapAnswers();
void AddNpcQuestions();
