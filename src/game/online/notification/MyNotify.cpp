#include "game/online/notification/MyNotify.h"

#include "host/services/OfferService.h"

namespace sorel::game {

MyNotify& MyNotify::GetInstance() {
    static MyNotify& notify = *new MyNotify;  // workers may outlive the program's end
    return notify;
}

// Push messages are the offer service's.
MyNotify::MyNotify() {
    SetPushEnable(!text::Trim(host::OfferService::GetInstance().GetPushKey()).empty());
    instance = this;
}

}  // namespace sorel::game
