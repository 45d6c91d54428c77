/*
 * Numbers ten sprites from 0 without gaps, so that each constant serves directly as a sprite's
 * position in the archive.
 */
#pragma once

namespace sorel::game {

// The sprites of billing.dat, OfferWallForm::resBilling_.
enum : int {
    RESBILLING_OWNER_L = 0,
    RESBILLING_OWNER_R = 1,
    RESBILLING_TICKET = 2,
    RESBILLING_TALK_ASSIST00R = 3,
    RESBILLING_TALK_ASSIST01R = 4,
    RESBILLING_FOUNDATION = 5,
    RESBILLING_JUMP_ASSIST00 = 6,
    RESBILLING_JUMP_ASSIST01 = 7,
    RESBILLING_GET = 8,
    RESBILLING_EFFECT00 = 9,
};

}  // namespace sorel::game
