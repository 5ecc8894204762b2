#pragma once

// What the window that lists the system fields is told, by the handle that POLASYS keeps.
enum FieldListMessage {
    fieldEditCancelledMessage = 1024 + 65, // the parameters are no longer shown
    storeFieldMessage = 1024 + 66,         // the row is about to be posted: the field stores its rows
    fieldScrolledMessage = 1024 + 513,     // the id of the field that is current now
    parameterChangedMessage = 1024 + 514,
    parameterKeyMessage = 1024 + 515, // the key, as hosts number it, and the held keys
    parameterEnteredMessage = 1024 + 558,
    parameterDropsDownMessage = 1024 + 590, // the control
    fieldPostedMessage = 1024 + 624,
};
