#pragma once

#include <cstddef>
#include <functional>

namespace sorel::packer {

// Does the work for 0 to count - 1 on all cores that are free; the work may itself do so. When some of it throws, the
// failure with the lowest number is thrown on.
void ForEachInParallel(size_t count, const std::function<void(size_t)>& work);

}  // namespace sorel::packer
