#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/TestApplication.h"
#include "core/Argb.h"
#include "storage/ResourceManager.h"

namespace sorel::gallery {

// An example of an application: the inn of a small island. What its forms share.
class Inn {
public:
    static constexpr int WIDTH = 240, HEIGHT = 427;  // in game units, of which each is two pixels
    enum Colors : int {
        INK = Argb(0xFF2C150A),
        PAPER = Argb(0xFFF3E4BC),
        CREAM = Argb(0xFFFAFAE1),
        SUN = Argb(0xFFFFD24A)
    };
    enum Sounds { MUSIC = 3, BUTTON = 8, WELCOME = 15, BELL = 17 };
    enum Moods { GLAD, LAUGHING, SAD, LOVING };

    struct Guest {
        const char* name;
        const char* request;  // marked up
        Moods mood;
        bool isNew;
        bool isWelcome = false;
    };

    Inn();

    TestSurfaces surfaces;
    std::vector<Guest> guests;

    int CountGuests() const;  // that have a room
    void Play(Sounds sound);
    bool HasMusic() const { return hasMusic_; }
    void SetMusic(bool on);

    // A window with its title, and a button that calls click. They belong to the form that draws them.
    static void DrawWindow(Graphics& g, float x, float y, float width, float height, const std::string& title);
    void DrawButton(Graphics& g, int id, int x, int y, int width, const std::string& text,
                    const std::function<void()>& click);

private:
    ResourceManager sounds_;
    bool hasMusic_ = false;
};

}  // namespace sorel::gallery
