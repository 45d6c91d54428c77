/*
 * Builds a Friend from single values or from one record of the server's reply, and marks the name
 * as typed text either way.
 */
#include "game/online/friends/Friend.h"

#include "base/java/JInteger.h"
#include "base/java/URLDecoder.h"
#include "base/util/StringUtil.h"

namespace sorel::game {
namespace {

// A name that has the mark keeps just the one, so a friend read back from the saved record doesn't
// gain another.
std::string Marked(const std::string& name) { return name.ends_with('\b') ? name : name + '\b'; }

}  // namespace

Friend::Friend(const std::string& friendId, const std::string& name, int state, int minute, int updated)
    : friendId_(friendId), name_(Marked(name)), state_(state), minute_(minute), updated_(updated) {}

// The default constructor runs first, so a short record leaves the missing fields at its values:
// "123|Ken" gives state STATE_APPLY and 0 minutes.
Friend::Friend(const std::string& record) : Friend() {
    enum { ID, NAME, STATE, MINUTES, UPDATED };
    const Array<std::string> fields = StringUtil::Split(record, "|");
    if (fields.Length() > ID) friendId_ = fields[ID];
    // Decoded after the split, so an escaped "|" in a name doesn't divide the record.
    if (fields.Length() > NAME) name_ = Marked(URLDecoder::Decode(fields[NAME]));
    if (fields.Length() > STATE) state_ = JInteger::ParseInt(fields[STATE]);
    if (fields.Length() > MINUTES) minute_ = JInteger::ParseInt(fields[MINUTES]);
    if (fields.Length() > UPDATED) updated_ = JInteger::ParseInt(fields[UPDATED]);
}

}  // namespace sorel::game
