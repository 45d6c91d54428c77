#pragma once

namespace sorel::varnu::io {

enum class Trouble { NO_NETWORK, REQUEST_FAILED };

// Tells the player and waits for the answer; true to try again. A drawn dialog can't be waited for: it only tells.
bool AskToReconnect(Trouble trouble, bool askedBefore);

}  // namespace sorel::varnu::io
