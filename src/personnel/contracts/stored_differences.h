#pragma once

// Until 10.0.76 a contract that was computed after a correction of a pay list could keep its new pay as the
// difference to the former one. Mends those contracts of the firm, and gives their number.
int completePayStoredAsDifference();
