#pragma once

namespace sorel::host {

// Tells the system how this program takes and returns its memory. The first screen calls it before the driver loads.
void SetUpMemory();

}  // namespace sorel::host
