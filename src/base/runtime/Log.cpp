/*
 * Turns messages and failures into lines on standard error, passes error texts to one listener,
 * and keeps a separate log in the preferences. Config::PRINT is tested in Print and in the
 * DebugLog for exceptions, so the listener gets its text even when nothing is printed. The
 * draw-call and mesh records gather in two shared containers without a lock, so starting, adding
 * and ending belong on one thread.
 */
#include "base/runtime/Log.h"

#include <fmt/format.h>

#include <atomic>

#include "base/runtime/Config.h"
#include "core/Exception.h"
#include "core/TypeName.h"
#include "graphics/backend/Material.h"
#include "graphics/image/Image.h"
#include "host/Preferences.h"
#include "host/threads/UiThread.h"

namespace sorel::varnu::util {
namespace {

constexpr const char* PREF_LOG = "@PREF_LOG";

std::atomic<LogListener*> listener = nullptr;  // errors come from every thread
std::map<std::string, int> drawCallLog;
Vector<Log::MeshLog> meshLog;

std::string DropEnding(const std::string& name, const std::string& ending) {
    return name.ends_with(ending) ? name.substr(0, name.size() - ending.size()) : name;
}

std::string NameOf(const ui::Image* image) {
    return image == nullptr || image->GetName().empty() ? "unknown" : image->GetName();
}

std::string FullText(const std::exception& error) {
    // The pointer cast gives null for exceptions from outside the framework, which have no stack
    // trace to add and are only described.
    const auto* own = dynamic_cast<const Exception*>(&error);
    return own != nullptr ? own->ToString() + "\n" + own->StackTrace() : Describe(error);
}

void Tell(const std::string& text) {
    // Loaded once, so that a SetListener(nullptr) on another thread can't come between the test
    // and the call. A call already under way still uses the old listener, which must outlive it.
    if (LogListener* const receiver = listener) receiver->OnRecvLog(text);
}

}  // namespace

std::string Log::Info(const std::string& text) {
    Print(text);
    return text;
}

std::string Log::Info(const std::string& text, const std::exception& error) {
    const std::string combined = GetThrowableLog(text, error);
    Print(combined);
    DebugLog(error);
    return combined;
}

void Log::Info(const std::exception& error) { DebugLog(error); }

std::string Log::Error(const std::string& text) {
    Tell(Info(text));
    return text;
}

std::string Log::Error(const std::string& text, const std::exception& error) {
    const std::string combined = Info(text, error);
    // The listener gets just the joined line here; the stack trace goes to standard error alone.
    Tell(combined);
    return combined;
}

void Log::Error(const std::exception& error) {
    Info(error);
    Tell(FullText(error));
}

void Log::Print(const std::string& text) {
    if (Config::PRINT) DebugLog(text);
}

void Log::Println(const std::string& text) { Print(text); }

void Log::DebugLog(const std::string& text) {
    // In one piece, so that lines of different threads don't mix.
    const std::string line = text.ends_with('\n') ? text : text + "\n";
    std::fwrite(line.data(), 1, line.size(), stderr);
}

void Log::DebugLog(const std::exception& error) {
    if (Config::PRINT) DebugLog(FullText(error));
}

std::string Log::GetThrowableName(const std::exception& error) {
    // Each ending is dropped at most once and in this order: "ParseErrorException" becomes
    // "Parse".
    return DropEnding(DropEnding(TypeName(typeid(error)), "Exception"), "Error");
}

std::string Log::GetThrowableLog(const std::string& text, const std::exception& error) {
    return GetThrowableName(error) + ":" + text;
}

void Log::SetListener(LogListener* newListener) { listener = newListener; }

void Log::Write(const std::string& text) {
    // Reading, appending and saving run as one step on the UI thread, so two writers can't lose
    // each other's lines. Each call rewrites the whole stored text.
    const auto append = [&] {
        host::Preferences& preferences = host::Preferences::GetInstance();
        preferences.SetString(PREF_LOG, preferences.GetString(PREF_LOG) + text + (text.ends_with('\n') ? "" : "\n"));
        preferences.Save();
    };
    UiThread::Run(append, true);
    Info(text);
}

std::string Log::Read() {
    return UiThread::Run([] { return host::Preferences::GetInstance().GetString(PREF_LOG); }, true);
}

void Log::Delete() {
    const auto remove = [] {
        host::Preferences::GetInstance().DeleteKey(PREF_LOG);
        host::Preferences::GetInstance().Save();
    };
    UiThread::Run(remove, true);
}

void Log::StartLogDrawCall() {
    drawCallLog.clear();
    IsLoggingDrawCall = true;
}

// Hands out the map itself, not a copy: the next StartLogDrawCall empties it, so read it before
// then.
const std::map<std::string, int>& Log::EndLogDrawCall() {
    IsLoggingDrawCall = false;
    return drawCallLog;
}

void Log::AddLogDrawCall(const ui::Image* image, int count) { AddLogDrawCall(NameOf(image), count); }

void Log::AddLogDrawCall(const graphics::Material* material, int count) {
    if (material == nullptr) return AddLogDrawCall("null", count);
    // Queue 3000, shader "Sprite" and image "hero" give "3000 Sprite : hero". Materials that agree
    // in all three share one entry.
    std::string name = fmt::format("{} {}", material->RenderQueue(), material->GetShader()->Name());
    if (material->GetImage()) name += " : " + NameOf(material->GetImage().Get());
    AddLogDrawCall(name, count);
}

// A new name starts at 0, so counts of 2 and 3 add up to 5.
void Log::AddLogDrawCall(const std::string& name, int count) { drawCallLog[name] += count; }

void Log::StartLogMesh() {
    meshLog.Clear();
    IsLoggingMesh = true;
}

const Vector<Log::MeshLog>& Log::EndLogMesh() {
    IsLoggingMesh = false;
    return meshLog;
}

// Unlike draw calls, meshes aren't merged by name: each call adds an entry, in call order.
void Log::AddLogMesh(const ui::Image* image, float x, float y, float z) { meshLog.Add({NameOf(image), x, y, z}); }

}  // namespace sorel::varnu::util
