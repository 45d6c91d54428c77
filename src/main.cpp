#include "game/Main.h"
#include "host/Launcher.h"

int main(int argc, char** argv) {
    return sorel::host::Launch(argc, argv, [] { return sorel::MakeOwn<sorel::game::Main>(); });
}
