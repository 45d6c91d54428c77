#pragma once

// Marks a stand-in for a function whose room hasn't landed. The real one wins at the link.
#define NOT_YET [[gnu::weak]]
