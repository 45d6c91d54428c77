#pragma once

namespace sorel::host {

// What the loop drives. Each call may throw; the loop logs it and goes on.
class Application {
public:
    virtual ~Application() = default;
};

}  // namespace sorel::host
