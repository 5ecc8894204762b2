#pragma once

// What tables ask of the host's main window. The arguments stand in MainVar: mainError, mainWarning,
// mainInfo, mainConfirm, mainDetailError and mainProgres.
enum WindowRequest {
    showErrorRequest = 1110,
    showWarningRequest,
    showInfoRequest,
    askQuestionRequest,
    showDetailErrorRequest,
    openStripeRequest,
    advanceStripeRequest, // answers 1 when the user wants to stop
    closeStripeRequest,
};
