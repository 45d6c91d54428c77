// NOT_YET: stand-ins until batches are built. The real ones win at the link.
#include "online/client/VarnuBase.h"

namespace sorel::varnu::system {

[[gnu::weak]] std::optional<Chunks> VarnuBase::RegistConnectBatching(const std::string&, const Body&, bool, bool) {
    return std::nullopt;
}

}  // namespace sorel::varnu::system
