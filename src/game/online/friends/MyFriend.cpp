/*
 * Holds the game's single friend list, gives it English mail texts unless the language is
 * Japanese, and pays a friend bonus as tickets through AppData.
 */
#include "game/online/friends/MyFriend.h"

#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

MyFriend& MyFriend::GetInstance() {
    static MyFriend& friends = *new MyFriend;  // workers may outlive the program's end
    return friends;
}

MyFriend::MyFriend() {
    instance_ = this;
    // Ends the constructor early, so the texts below are set for the other languages only.
    if (Language::Japanese()) return;
    SetMailTexts("Friend Request (Sorel)", "I'd like to be friends in Sorel for Android. Please approve my request!",
                 "Try Sorel for Android and search for the ID \"<0>\" to find me.<br><br>"
                 "You can download the app here:<br>");
}

void MyFriend::PlayBonus(int value) {
    AppData::GetInstance().AddTicket(value, Player::RESEARCH_ADD_HARVEST, SubForm::VARNU_CLUB);
}

}  // namespace sorel::game
