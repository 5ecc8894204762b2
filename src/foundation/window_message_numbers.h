#pragma once

// What this library tells the windows of desktop programs, which know it by these numbers (1024 is their
// first one): none may change. A window gets them by sendWindowMessage, or from a table that lets it refuse.
//
// A new message: a free number and its name, here. What controls and the remote view tell their own windows
// stands in forms/control.h and forms/remote/remote_messages.h.

// To the program's main windows, unless another is named.
enum ProgramMessage {
    firmChangedMessage = 1056,
    splashTextMessage = 1073, // to the window of the start
    ctrlAltClickMessage = 1074,
    ctrlClickMessage = 1075,
    printReportMessage = 1078, // the report's path
    reportClosedMessage = 1079,
    employmentMovedMessage = 1080,
    periodChangedMessage = 1083,
    firmDeletedMessage = 1084,
    recalculationMessage = 1085, // to the window that asked for it: the place, and how many; above 0 stops it
    newRightsGroupMessage = 1086,
    rightsGroupsOpeningMessage = 1087,
    rightsModuleCreatedMessage = 1088,
    endProgramMessage = 1092,
    colourWantedMessage = 1096,
    lookupListMessage = 1097, // the looked-up table, here and in the next two: its list opens or is read
    lookupClosedMessage = 1098,
    lookupPaintedMessage = 1099,
    clickMenuMessage = 1102,
    userHandedOverMessage = 1103,
    handOverEndedMessage = 1104,
    translateFormMessage = 1106,
    printingBeginsMessage = 1108,
    fillFieldsMessage = 1109, // to the window that is being modified

    // What tables ask. The arguments stand in MainVar: mainError, mainWarning, mainInfo, mainConfirm,
    // mainDetailError and mainProgres.
    showErrorRequest = 1110,
    showWarningRequest = 1111,
    showInfoRequest = 1112,
    askQuestionRequest = 1113,
    showDetailErrorRequest = 1114,
    openStripeRequest = 1115,
    advanceStripeRequest = 1116, // answers 1 when the user wants to stop
    closeStripeRequest = 1117,

    showMailMessage = 1119,
    standardPageMessage = 1124, // the document's number
    windowMovedMessage = 1130,
    ownPageMessage = 1132,           // the document's number, and its place among all
    serverUnreachableMessage = 1136, // -1 ends the program
    valuesTakenMessage = 1138,
    refreshMenusMessage = 1140,
    altShiftClickMessage = 1141,
    keepHistoryQuestion = 1143,
    runScriptMessage = 1147,
    employeeChangedMessage = 1597,
    employmentChangedMessage = 1598,
    positionPostedInProgramMessage = 1618,
    examinationMessage = 1621, // the text; answers the day that the user has chosen
    positionBeginsMessage = 1624,
    employeePostedMessage = 1639,
};

// To the window that is bound to a table, whichever it is.
enum TableMessage {
    beforePostMessage = 1026,
    afterPostMessage = 1027,
    beforeCancelMessage = 1028,
    afterCancelMessage = 1029,
    beforeInsertMessage = 1030,
    afterInsertMessage = 1031,
    beforeEditMessage = 1032,
    afterEditMessage = 1033,
    beforeDeleteMessage = 1034,
    afterDeleteMessage = 1035,
    newRecordMessage = 1036,
    afterOpenMessage = 1037,
    beforeCloseMessage = 1038,
    beforeScrollMessage = 1039,
    afterScrollMessage = 1040,
    detachMessage = 1042,
    reattachMessage = 1043,
    deletingSelectedMessage = 1044,
    deletedSelectedMessage = 1045,
    afterDeletingSelectedMessage = 1046,
    changeEndedMessage = 1066,
    postDeclinedMessage = 1069,
    filterDroppedMessage = 1070,
    filterRestoredMessage = 1071,
    beforeOpenMessage = 1072,
    selectionChangedMessage = 1100,
    masterMovedMessage = 1101,
    aboutToWriteMessage = 1105,
    deleteRefusedMessage = 1135,
    detailRequeriedMessage = 1139,
    scrollStatementMessage = 1146,
};

// To the window that is bound to the table of the subject, or to the one above it.
enum SubjectMessage {
    // Users, firms, contractors
    userScrolledMessage = 1054,
    fullNameChangedMessage = 1055,
    accountsChangedMessage = 1057, // to the window of the transfers
    printoutChangedMessage = 1058,
    addressChangedMessage = 1525,
    taxNumberChangedMessage = 1526,

    // Transfers
    recipientChangedMessage = 1059,
    zusAccountChangedMessage = 1060,
    orderingPartyChangedMessage = 1061,
    recipientsBankChangedMessage = 1062,
    packagesChangedMessage = 1593,
    packageStoredMessage = 1594,
    transferPostingMessage = 1595,
    transferChangeEndedMessage = 1596,

    // System fields. The window has the handle that POLASYS keeps
    fieldEditCancelledMessage = 1089, // the parameters are no longer shown
    storeFieldMessage = 1090,         // the row is about to be posted: the field stores its rows
    fieldScrolledMessage = 1537,      // the id of the field that is current now
    parameterChangedMessage = 1538,
    parameterKeyMessage = 1539, // the key, as hosts number it, and the held keys
    parameterEnteredMessage = 1582,
    parameterDropsDownMessage = 1614, // the control
    fieldPostedMessage = 1648,

    // Templates of documents
    templateDeletedMessage = 1125,
    otherTemplateMessage = 1126,
    beforeTemplateDeleteMessage = 1127,
    beforeTemplateEditMessage = 1128,
    beforeTemplateInsertMessage = 1129,

    // Employees
    insuranceReadMessage = 1071, // to the second window of the pensions
    employeeDataMessage = 1530,
    employeeCaptionMessage = 1536,
    employeeInsertedMessage = 1541,
    employeeStoredMessage = 1544,
    registerStateMessage = 1555, // the group of tables whose state has changed
    copyCodeMessage = 1560,      // the code of the address to copy
    newEmploymentMessage = 1576,
    personalDataScrolledMessage = 1609,
    entitlementStoredMessage = 1610,
    childcareRequestMessage = 1620,
    changeBeginsMessage = 1622,
    employerChangedMessage = 1623,
    newZusDocumentMessage = 1643,

    // Employment contracts
    contractEndMessage = 1531, // what decides the end has changed
    contractMovedMessage = 1533,
    contractNoticeMessage = 1534,
    contractItemsMessage = 1535,
    contractPostingMessage = 1577,
    contractBeforeEditMessage = 1584,
    contractEditMessage = 1585,
    contractInsertOrCancelMessage = 1603,

    // Civil contracts and appointments
    appointmentMovedMessage = 1551,
    appointmentPostMessage = 1579,
    workPeriodMessage = 1587,
    ownEmployeeMessage = 1588, // with 1 or 0
    instalmentCountMessage = 1590,
    amountToPayMessage = 1600,
    newInstalmentMessage = 1602,
    annexFilledMessage = 1617,

    // Pay lists, their definitions and positions
    listScrolledMessage = 1542,
    cardYearChangedMessage = 1543,
    positionDeletedMessage = 1547,
    positionPostedMessage = 1548,
    definitionChosenMessage = 1554,
    componentsMessage = 1559,
    positionScrolledMessage = 1561,
    letterScrolledMessage = 1575,
    positionCancelledMessage = 1583,
    listBeforeScrollMessage = 1589,
    definitionPostedMessage = 1591,
    listChangedByOthersMessage = 1601,
    newPositionMessage = 1625,

    // Reports of pay
    keyFilterChangedMessage = 1118,
    summaryScrolledMessage = 1562,
    costStatementScrolledMessage = 1563,
    payCardScrolledMessage = 1564,
    payCardPostedMessage = 1566,
    costStatementPostedMessage = 1568,
    summaryPostedMessage = 1570,
    keyStatementScrolledMessage = 1641,

    // Business trips
    legMessage = 1605,
    expenseMessage = 1606,
    breakMessage = 1615,

    // Piecework, benefits, deductions
    newPieceworkMessage = 1608,
    pieceworkShownMessage = 1611,
    benefitPaidMessage = 1636,
    benefitReleasedMessage = 1637,
    deductionPlanMessage = 1638,
    benefitBaseMessage = 1645,
    instalmentShownMessage = 1653,

    // Calendars, work cards, costs
    cardMonthsReadMessage = 1616,
    yearPostingMessage = 1625,
    calendarCancelledMessage = 1626,
    calendarEditedMessage = 1627,
    calendarInsertedMessage = 1628,
    cardPostingMessage = 1630,
    cardInsertedMessage = 1631,
    cardEditedMessage = 1632,
    cardCancellingMessage = 1633,
    cardPostedMessage = 1634,
    cardCancelledMessage = 1635,
    cardsRequeriedMessage = 1640,
    costKindChosenMessage = 1646,
    fixedKeysChosenMessage = 1647,
    cardOfOtherEmployeeMessage = 1650,
    secondCardOfOtherEmployeeMessage = 1651,
    calendarYearPostedMessage = 1652,
    mayCardBePostedMessage = 1654, // -1: no
};
