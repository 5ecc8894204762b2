#pragma once

class TCompiler;

// Who computes a list that pays for work hears of hours that stand on the card and that nobody will pay: of
// overtime about which nobody has decided, and of what no component of the firm is for.
void tellOfUnpaidHours(const TCompiler &position);
