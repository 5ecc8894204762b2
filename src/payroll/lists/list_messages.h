#pragma once

#include "platform/system/window_messages.h"

// To the windows that show definitions, pay lists and their positions.
enum ListMessage {
    listScrolledMessage = 1024 + 518,
    cardYearChangedMessage = 1024 + 519,
    definitionChosenMessage = 1024 + 530,
    listBeforeScrollMessage = 1024 + 565,
    definitionPostedMessage = 1024 + 567,
    listChangedByOthersMessage = 1024 + 577,
};
