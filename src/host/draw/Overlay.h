#pragma once

namespace sorel::host {

// Shows something over the last finished picture without changing it, at any moment, also in the middle of a paint:
// what the painter draws while the overlay lives appears in the window when it dies. Afterwards the painter goes on
// where it was.
class Overlay {
public:
    Overlay();
    ~Overlay();
    Overlay(const Overlay&) = delete;
    Overlay& operator=(const Overlay&) = delete;
};

}  // namespace sorel::host
