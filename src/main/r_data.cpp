#include "main/r_data.h"

#include "foundation/window_message_numbers.h"
#include "main/data.h"
#include "platform/system/window_messages.h"

void RightsComponents::tellHost(int message) {
    if (DM)
        sendWindowMessage(DM->PMainHandle, message);
}

TRDM::TRDM() { tellHost(rightsModuleCreatedMessage); }
