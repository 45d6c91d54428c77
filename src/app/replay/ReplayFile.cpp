/*
 * Converts a replay to bytes and back. The present layout is the version, the count and data of
 * the frames, then the count of files with the name and content of each; Read also accepts the old
 * layout, while ToBytes writes the present one alone. Nothing in the stream marks the fields, so
 * ReadFrame and WriteFrame must agree on their order. Both directions keep StreamUtil's shared
 * translation switch off while they work.
 */
#include "app/replay/ReplayFile.h"
#include <utility>

#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"
#include "core/Guard.h"

namespace sorel::varnu::ui {
namespace {

// Has to stay below FEWEST_OLD_FRAMES: a first number of 1 is read as a version, one of 300 as the
// frame count of an old file.
constexpr int VERSION = 1;
constexpr int FEWEST_OLD_FRAMES = 11;  // the old format begins with its count of frames, the present with its version

// A file's name is no text of the game, which a record would translate.
auto WithoutTranslation() {
    // The switch goes off as the guard is built and returns to its former value, whatever that
    // was. Callers must keep the guard in a variable, since a discarded one would end at once.
    return Guard(
        [before = std::exchange(StreamUtil::TranslateEnable, false)] { StreamUtil::TranslateEnable = before; });
}

void ReadButton(InputStream& in, MouseFrame& frame, size_t button) {
    frame.button_[button] = StreamUtil::ReadBoolean(in);
    frame.buttonDown_[button] = StreamUtil::ReadBoolean(in);
    frame.buttonUp_[button] = StreamUtil::ReadBoolean(in);
}

// In an old file version holds the frame count, so it may be compared only after isOld is ruled
// out. Fields that a format lacks keep the defaults of MouseFrame.
MouseFrame ReadFrame(InputStream& in, bool isOld, int version) {
    MouseFrame frame;
    for (float& value : frame.scrollDelta_) value = StreamUtil::ReadFloat(in);
    for (float& value : frame.position_) value = StreamUtil::ReadFloat(in);
    if (!isOld) frame.wheel_ = StreamUtil::ReadFloat(in);
    // A version 0 file has the wheel but no such flag; reading one would shift everything after
    // it.
    if (!isOld && version >= 1) frame.capture_ = StreamUtil::ReadBoolean(in);
    ReadButton(in, frame, MouseFrame::LEFT);
    if (!isOld) ReadButton(in, frame, MouseFrame::RIGHT);
    return frame;
}

// Mirrors ReadFrame for the current VERSION. A further field needs a higher version and a
// condition there, or stored replays become unreadable.
void WriteFrame(OutputStream& out, const MouseFrame& frame) {
    for (const float value : frame.scrollDelta_) StreamUtil::WriteFloat(out, value);
    for (const float value : frame.position_) StreamUtil::WriteFloat(out, value);
    StreamUtil::WriteFloat(out, frame.wheel_);
    StreamUtil::WriteBoolean(out, frame.capture_);
    for (const size_t button : {MouseFrame::LEFT, MouseFrame::RIGHT}) {
        StreamUtil::WriteBoolean(out, frame.button_[button]);
        StreamUtil::WriteBoolean(out, frame.buttonDown_[button]);
        StreamUtil::WriteBoolean(out, frame.buttonUp_[button]);
    }
}

}  // namespace

bool ReplayFile::IsPlainName(const std::string& name) {
    // The length is given because a string_view made from the literal alone would stop at the zero
    // character.
    constexpr std::string_view FORBIDDEN("/\\\0", 3);
    return !name.empty() && name != "." && name != ".." && name.find_first_of(FORBIDDEN) == std::string::npos;
}

ReplayFile ReplayFile::Read(const Bytes& data) {
    const auto plain = WithoutTranslation();
    ByteArrayInputStream in(data);
    ReplayFile replay;
    const int first = StreamUtil::ReadInt(in);
    replay.isOld = first >= FEWEST_OLD_FRAMES;
    // In an old file the count is already read, and another ReadInt would eat into the first
    // frame. A count of zero or less reads nothing.
    for (int left = replay.isOld ? first : StreamUtil::ReadInt(in); left > 0; left--) {
        replay.frames.push_back(ReadFrame(in, replay.isOld, first));
    }
    for (int left = replay.isOld ? 0 : StreamUtil::ReadInt(in); left > 0; left--) {
        // A missing name becomes empty, which IsPlainName refuses; missing content just gives an
        // empty file.
        const std::string name = StreamUtil::ReadString(in).value_or("");
        if (!IsPlainName(name)) throw FormatException("The replay holds \"" + name + "\", which is no file's name.");
        replay.files.push_back({name, StreamUtil::Read(in, true).value_or(Bytes())});
    }
    return replay;
}

Bytes ReplayFile::ToBytes() const {
    const auto plain = WithoutTranslation();
    ByteArrayOutputStream out;
    StreamUtil::WriteInt(out, VERSION);
    StreamUtil::WriteInt(out, static_cast<int>(frames.size()));
    for (const MouseFrame& frame : frames) WriteFrame(out, frame);
    StreamUtil::WriteInt(out, static_cast<int>(files.size()));
    for (const auto& [name, content] : files) {
        StreamUtil::WriteString(out, name);
        StreamUtil::Write(out, content, true);
    }
    return out.ToByteArray();
}

}  // namespace sorel::varnu::ui
