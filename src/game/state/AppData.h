#pragma once

namespace sorel::game {

// The state of the game: its tables, packages, records and forms, and the helpers that every screen uses.
class AppData {
public:
    // --- Start, records and values (state/) ---

    // --- End of start, records and values ---

    // --- Loading the tables (screens/start/, state/data/) ---

    // --- End of loading the tables ---

    // --- Windows, numbers, gauges and sprites (state/drawing/) ---

    // --- End of windows, numbers, gauges and sprites ---

    // --- Depth lists and map effects (state/drawing/) ---

    // --- End of depth lists and map effects ---

    // --- Events, pop-ups and balloons (state/events/) ---

    // --- End of events, pop-ups and balloons ---
};

}  // namespace sorel::game
