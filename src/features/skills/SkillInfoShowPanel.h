#pragma once

// The heavenly books (tianshu) of man, earth and heaven, from which the player learns skills.
enum class TianShuType { Ren = 201, Di, Tian };

void ShowBook(TianShuType type, const char* name);
