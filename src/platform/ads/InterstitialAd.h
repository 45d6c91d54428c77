#pragma once

#include <string>

namespace sorel::varnu::ad {

// A full-screen advert between two screens. Load and Show block: they are for a worker.
class InterstitialAd {
public:
    enum : int { STATE_NONE = -1, STATE_LOAD = 0, STATE_ERROR = 10 };

    void SetEnabledCountDown(bool enabled);
    void SetAdUnitId(const std::string& adUnitId);
    bool Load();
    int GetState();
    void Show();
    void Dispose();
};

}  // namespace sorel::varnu::ad
