#pragma once

namespace sorel::varnu::ui {

// What the last frame drew, as Log has recorded it. They end the recording.
void LogDrawCalls();  // by image or material, with their numbers
void LogMeshes();     // from the back to the front, neighbours of one image in one line

}  // namespace sorel::varnu::ui
