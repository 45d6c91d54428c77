#pragma once

#include <exception>
#include <map>
#include <string>

#include "base/java/Vector.h"

namespace sorel::varnu::ui {
class Image;
}
namespace sorel::varnu::graphics {
class Material;
}

namespace sorel::varnu::util {

struct LogListener {
    virtual ~LogListener() = default;
    virtual void OnRecvLog(const std::string& text) = 0;
};

// Lines for whoever develops the system, written only while Config::PRINT is on. Error lines always reach the
// registered listener. Test PRINT yourself where a text costs time to build.
class Log {
public:
    // Both write the text, then the failure, and give back what they wrote: "EOF:text" for an EOFException.
    static std::string Info(const std::string& text);
    static std::string Info(const std::string& text, const std::exception& error);
    static void Info(const std::exception& error);
    static std::string Error(const std::string& text);
    static std::string Error(const std::string& text, const std::exception& error);
    static void Error(const std::exception& error);

    static void Print(const std::string& text);
    static void Println(const std::string& text);
    static void DebugLog(const std::string& text);  // whatever PRINT says
    static void DebugLog(const std::exception& error);

    // The type's name without the endings "Exception" and "Error"; with a text, both joined by ":".
    static std::string GetThrowableName(const std::exception& error);
    static std::string GetThrowableLog(const std::string& text, const std::exception& error);

    // Null removes it. The listener stays its owner's.
    static void SetListener(LogListener* listener);

    // A log that outlives the run, kept in the stored preferences.
    static void Write(const std::string& text);
    static std::string Read();
    static void Delete();

    // What was drawn between start and end, by image or material. The drawing code asks the switches first.
    inline static bool IsLoggingDrawCall = false;
    inline static bool IsLoggingMesh = false;
    struct MeshLog {
        std::string Image;
        float X, Y, Z;
    };

    static void StartLogDrawCall();
    static const std::map<std::string, int>& EndLogDrawCall();
    static void AddLogDrawCall(const ui::Image* image, int count);
    static void AddLogDrawCall(const graphics::Material* material, int count);
    static void AddLogDrawCall(const std::string& name, int count);

    static void StartLogMesh();
    static const Vector<MeshLog>& EndLogMesh();
    static void AddLogMesh(const ui::Image* image, float x, float y, float z);
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Log;
using varnu::util::LogListener;
}  // namespace sorel
