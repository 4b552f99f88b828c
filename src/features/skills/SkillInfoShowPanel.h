#pragma once

// The three heavenly books. The value is the id of the shop that lists what stands in one.
enum class TianShuType { Ren = 201, Di, Tian };

// Opens one of them, which is called that.
void ShowBook(TianShuType type, const char* name);
