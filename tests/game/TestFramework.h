#pragma once

// The precompiled header of the game's tests.

#include <gtest/gtest.h>

#include "game/Framework.h"
