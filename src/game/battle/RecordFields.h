#pragma once

#include <optional>

#include "game/state/data/RowTools.h"
#include "game/state/lib/CommandQueue.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {

// A record lists its plain fields once, in a template that is given one of these two, so that writing and reading can't
// drift apart: fields(x_, y_, hide_). A field's type is its form in the stream.

class FieldWriter {
public:
    explicit FieldWriter(OutputStream& os) : os_(os) {}
    void operator()(const auto&... fields) { (Write(fields), ...); }

private:
    void Write(int value) { StreamUtil::WriteInt(os_, value); }
    void Write(float value) { StreamUtil::WriteFloat(os_, value); }
    void Write(bool value) { StreamUtil::WriteBoolean(os_, value); }
    void Write(Flag value) { WriteFlag(os_, value); }
    void Write(const std::string& text) { StreamUtil::WriteString(os_, text); }
    void Write(const Array<int>& values) { Lib::WriteArray(os_, values); }
    void Write(const std::optional<Array<int>>& values) { Lib::WriteArray(os_, values); }
    void Write(const CommandQueue& script) { script.Save(os_); }
    template <class T>
    void Write(const Vector<T>& list) {
        Write(list.Size());
        for (const T& item : list) Write(item);
    }

    OutputStream& os_;
};

class FieldReader {
public:
    explicit FieldReader(InputStream& in) : in_(in) {}
    void operator()(auto&... fields) { (Read(fields), ...); }

private:
    void Read(int& value) { value = StreamUtil::ReadInt(in_); }
    void Read(float& value) { value = Lib::ReadFloat(in_); }
    void Read(bool& value) { value = StreamUtil::ReadBoolean(in_); }
    void Read(Flag& value) { value = ReadFlag(in_); }
    void Read(std::string& text) { text = StreamUtil::ReadString(in_).value_or(""); }
    void Read(Array<int>& values) { values = Lib::ReadIntArray(in_); }
    void Read(std::optional<Array<int>>& values) { values = Lib::ReadArray<std::optional<Array<int>>>(in_); }
    void Read(CommandQueue& script) { script.Load(in_); }
    template <class T>
    void Read(Vector<T>& list) {
        list.SetSize(Lib::ReadCount(in_));
        for (T& item : list) Read(item);
    }

    InputStream& in_;
};

}  // namespace sorel::game
