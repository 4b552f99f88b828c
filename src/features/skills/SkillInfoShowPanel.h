#pragma once

// The three heavenly books (tianshu), from which the player learns skills: those of man, earth and
// heaven. Each value is the id of the row in skillShopData that lists the skills of the book.
enum class TianShuType { Ren = 201, Di, Tian };

void ShowBook(TianShuType type, const char* name);
