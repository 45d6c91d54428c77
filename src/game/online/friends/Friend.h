#pragma once

#include <string>

#include "codec/SecureNumber.h"
#include "codec/SecureString.h"

namespace sorel::game {

// Another player, as the server reports a friend or an application.
class Friend {
public:
    enum : int { STATE_APPLY = 1, STATE_APPLY_WAIT = 2, STATE_FRIEND = 3 };  // theirs, ours that waits, done

    Friend() : Friend("", "", STATE_APPLY, 0, 0) {}
    Friend(const std::string& friendId, const std::string& name, int state, int minute, int updated);
    explicit Friend(const std::string& record);  // "id|name|state|minutes|updated"; a bad number is a FormatException
    explicit Friend(const Bytes& reply) : Friend(JString::New(reply)) {}

    bool IsFriend() const { return state_ == STATE_FRIEND; }

    SecureString friendId_;
    SecureString name_;  // ends with the mark of typed text, so that it is never translated
    SecureInt state_;
    SecureInt minute_;  // of play, in all
    SecureInt updated_;
};

// How much of a friend's play time has been counted.
struct FriendPlayTimeData {
    static constexpr int STATE_LEFT = -1;

    SecureString friendId_;
    SecureInt minute_;
    SecureInt state_;
};

}  // namespace sorel::game
