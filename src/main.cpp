/*
 * Registers the failure report for swallowed errors before launching, so that those of the launch
 * reach it too.
 */
#include "game/Main.h"
#include "core/Swallow.h"
#include "game/ids/Common.h"
#include "host/FailureReport.h"
#include "host/Launcher.h"

int main(int argc, char** argv) {
    sorel::WatchSwallowed(sorel::host::FailureReport::Note);
    return sorel::host::Launch(argc, argv, sorel::game::APPLI_VERSION,
                               [] { return sorel::MakeOwn<sorel::game::Main>(); });
}
