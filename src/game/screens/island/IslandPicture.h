#pragma once

#include <functional>

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::game {

class GameForm;

// What GameForm::DrawOffscreen draws, with a scene in it: that lies on the island, under the hour's light.
void DrawIslandPicture(GameForm& form, varnu::ui::Graphics& g, const std::function<void()>& scene = nullptr);

}  // namespace sorel::game
