#include "main/r_data.h"

#include "main/data.h"
#include "platform/system/window_messages.h"

void RightsComponents::tellHost(HostMessage message) {
    if (DM)
        sendWindowMessage(DM->PMainHandle, int(message));
}

TRDM::TRDM() { tellHost(HostMessage::moduleCreated); }
