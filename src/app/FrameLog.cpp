/*
 * Writes two reports on recorded drawing to the log: draw calls per name with their total, and
 * mesh positions grouped by image and depth. Each gets its records by ending the matching
 * recording in Log.
 */
#include "app/FrameLog.h"

#include <algorithm>
#include <vector>

#include "base/java/JString.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"

namespace sorel::varnu::ui {

void LogDrawCalls() {
    int total = 0;
    std::string lines;
    for (const auto& [name, count] : Log::EndLogDrawCall()) {
        total += count;
        lines += "\n[" + StringUtil::FormatString(count, 2) + "] " + name;
    }
    Log::Info("========== DrawCallLog ==========\ncalls [" + std::to_string(total) + "]" + lines);
}

void LogMeshes() {
    std::vector<Log::MeshLog> meshes;
    for (const Log::MeshLog& mesh : Log::EndLogMesh()) meshes.push_back(mesh);
    // Larger Z comes first; the stable sort leaves meshes of equal Z in their recorded order.
    std::stable_sort(meshes.begin(), meshes.end(), [](const auto& a, const auto& b) { return a.Z > b.Z; });
    std::string text = "========== Mesh ==========";
    for (size_t i = 0; i < meshes.size(); i++) {
        const Log::MeshLog& mesh = meshes[i];
        // A change of image or Z starts a new line: images A, A, B at one Z give two lines.
        if (i == 0 || mesh.Image != meshes[i - 1].Image || mesh.Z != meshes[i - 1].Z) {
            text += "\n[" + JString::ValueOf(mesh.Z) + "] " + mesh.Image + " ";
        }
        text += "(" + JString::ValueOf(mesh.X) + "," + JString::ValueOf(mesh.Y) + ")";
    }
    Log::Info(text);
}

}  // namespace sorel::varnu::ui
