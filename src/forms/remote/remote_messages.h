#pragma once

// Messages of the remote view to a window, beside those by which controls ask for their lists (control.h).
enum RemoteMessage {
    // What people do elsewhere. Places are in the window, x in the low and y in the high 16 bits.
    mouseMoved = 2025,
    mousePressed,
    mouseReleased,
    keyPressed,
    characterTyped,
    keyReleased,
    closeWanted,
    moveWanted = 2033,
    doubleClicked,
    rightReleased,
    commandChosen,
    itemChosen,
    dateChosen = 2040,
    sizeWanted,
    activationWanted = 2043,
    endWanted,
    printPageWanted = 2047,
    printDocumentWanted,
    fileReady = 2051,
    pictureRejected,
    selectionWindowWanted = 2054,
    fileEditChanged,
    fileNameChosen = 2060,
    folderChosen,
    publishMenuMessage,
    rightPressed = 2064,

    // From the system
    timeChanged = 30,

    // The window to itself
    pictureWanted = 2032,
    choiceMade = 2038,
    recordChosen,
    cursorChanged = 2042,
    hintChanged = 2063,
};
