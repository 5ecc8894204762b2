#pragma once

class TCompiler;

// A correction or an adjustment computes the month anew. What somebody had typed into the earlier list counts
// there only when it is typed in again: until then it is named.
void tellOfAmountsTypedBefore(TCompiler &position);
