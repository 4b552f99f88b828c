// What has no other file to include it is compiled here, and so stays whole.
#include "spare/GameExtend.h"
#include "spare/GamePool.h"
#include "spare/ImageExtend.h"
#include "spare/Openers.h"
#include "spare/Singleton.h"
