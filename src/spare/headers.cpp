// No other file includes these headers. Compiling them here shows mistakes in them.
#include "spare/GameExtend.h"
#include "spare/GamePool.h"
#include "spare/ImageExtend.h"
#include "spare/Openers.h"
#include "spare/Singleton.h"
