#pragma once

// The three heavenly books. Each value is the id of the skill shop that lists the book's skills.
enum class TianShuType { Ren = 201, Di, Tian };

// Opens a book, with that title.
void ShowBook(TianShuType type, const char* name);
