#pragma once

#include "platform/system/money.h"

class TCompiler;

// What of the month's relief the employee's other positions have used. One that was exempt has used nothing.
Money reliefOnOtherPositions(const TCompiler &compiler);
