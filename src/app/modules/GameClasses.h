#pragma once

// The steps of the application's creation that go by the registered classes of the game.
namespace sorel::varnu::ui::game_classes {

void CreateServices();     // those below the scene's object "VarnuFramework"
void RenewStaticFields();  // remembers them at a module's first start, and puts them back at later ones
void LoadPackages();       // "name" into the static property "resource" of each class "R.Framework.Name"

}  // namespace sorel::varnu::ui::game_classes
