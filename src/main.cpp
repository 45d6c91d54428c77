#include "game/Main.h"
#include "game/ids/Common.h"
#include "host/Launcher.h"

int main(int argc, char** argv) {
    return sorel::host::Launch(argc, argv, sorel::game::APPLI_VERSION,
                               [] { return sorel::MakeOwn<sorel::game::Main>(); });
}
