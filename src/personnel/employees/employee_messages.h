#pragma once

// What the employee's registers tell windows. None of these has parameters.
enum EmployeeMessage {
    // To the host's main window
    employmentMovedMessage = 1024 + 56,
    employeeChangedMessage = 1024 + 573,
    employmentChangedMessage = 1024 + 574,
    employeePostedMessage = 1024 + 615,

    // To the window of the employees
    employeeDataMessage = 1024 + 506,
    employeeCaptionMessage = 1024 + 512,
    employeeInsertedMessage = 1024 + 517,
    employeeStoredMessage = 1024 + 520,
    newEmploymentMessage = 1024 + 552,

    // To the two windows of the work card
    cardOfOtherEmployeeMessage = 1024 + 626,
    secondCardOfOtherEmployeeMessage = 1024 + 627,
};
