#include "game/standins/NotYet.h"
