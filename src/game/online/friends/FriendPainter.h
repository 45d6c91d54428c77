/*
 * Paints the friend form's screens, among them the animated ones for results and bonus offers. A
 * painter keeps only references to the form, its FriendData and the Graphics, so it holds no
 * progress of its own between draws and must not outlive any of the three. The animated screens
 * take their progress from the form's frame_ count, and touch areas are registered while the parts
 * they belong to are drawn.
 */
#pragma once

#include "game/online/friends/FriendForm.h"
#include "game/online/friends/FriendShapes.h"

namespace sorel::game {

// One draw of a FriendForm, in its square of 240.
class FriendPainter {
public:
    // Dereferences friendData_, so the form must have its data before a painter is made for it.
    FriendPainter(FriendForm& form, Graphics& graphics) : form_(form), data_(*form.friendData_), g(graphics) {}

    void Draw();

    static Ref<const std::string> Honorific(const Friend& other);
    static Ref<const std::string> PlayTime(std::string_view text, int minutes);  // fills in the hours and the minutes

private:
    static constexpr int CENTER = 120;
    static constexpr int AQUA = Rgb(0x0080FF);
    struct Margins {
        int left, right, top, bottom;
    };
    static constexpr Margins BUTTON_MARGINS = {20, 20, 10, 10};
    static const TextFormat& Small();

    // FriendPainter.cpp: these translate their texts, so none that a player has typed goes through them.
    void Centered(std::string_view text, int y, int color);
    // The pictures come from the form class's shared resFriend_, which must be loaded before the
    // first draw.
    void Picture(int seb, int x, int y, int frame = 0) { FriendForm::resFriend_->DrawSeb(g, x, y, seb, frame); }
    void Looping(int seb, int x, int y, int frame, int countedBy);
    void Common(int seb, int x, int y);
    void AddTouch(const std::array<int, 4>& area, int value, const Margins& margins);
    std::array<int, 4> DrawCommand(std::string_view text, int x, int y, int color, bool active, bool cursor,
                                   int margin = 10);
    void DrawButton(std::string_view text, int x, int y, int color, int choice, const Margins& margins);
    void DrawPanel();
    void DrawInput(int y, std::string_view hint, const Margins& margins, bool finger);
    void DrawSubmit(std::string_view text, int margin);
    void DrawName();
    void DrawSearch();
    void DrawList();
    void DrawRow(const BoxedWindow& box, int row);
    BoxedWindow DrawDialog(std::string_view title);
    void DrawQuestion(std::string_view note, std::string_view yes, std::string_view no);
    void DrawSent();
    void DrawError();
    void DrawAbout();

    // FriendPainterBonus.cpp
    void Darken();
    void DrawStage(const BoxedWindow& box, int sparksX);
    // The message is drawn as given, so the caller fills in names and amounts first. x counts from
    // the left of the box.
    void Reveal(const std::string& message, const BoxedWindow& box, int x, int width, int anchor);
    void DrawAmount(int amount, int ticketX, int ticketY, int getY);
    void DrawApproved();
    void DrawResult();
    void DrawOffer();
    void DrawOfferTitle(int middle);
    void DrawOfferPanel(int x, int middle);
    void DrawOfferedBonus(int x, int middle);

    FriendForm& form_;
    FriendData& data_;
    Graphics& g;
};

}  // namespace sorel::game
