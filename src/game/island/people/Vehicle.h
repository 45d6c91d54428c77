#pragma once

#include "codec/InputStream.h"
#include "codec/OutputStream.h"

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::game {

class VehicleModel;

// A ship, bus, train or aircraft that brings guests from another island.
class Vehicle {
public:
    Vehicle() = default;  // to be loaded
    Vehicle(int modelID, int islandID) : modelID_(modelID), islandID_(islandID) {}

    bool Init();  // false when it has no place to start from
    VehicleModel& GetModel() const;

    void Control();
    void Updata(int index);
    void Save(OutputStream& os) const;
    void Load(InputStream& is);

    // On the sea chart, and on the home island. Draw… adds what lies above the depth list.
    void RegistMapZSort(int ofX, int ofY);
    void DrawMap(varnu::ui::Graphics& g, int ofX, int ofY);
    void RegistMainZSort(int ofX, int ofY);
    void DrawMain(varnu::ui::Graphics& g, int ofX, int ofY);

    int modelID_ = 0;
    int islandID_ = 0;
    float mapX_ = 0, mapY_ = 0, mapH_ = 0;  // on the sea chart, and above it
};

}  // namespace sorel::game
