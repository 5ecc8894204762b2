#pragma once

// Fails where an edit of the position would: hosts can also change its stored values without one. The tables
// of lists and positions stay where they are. A position that doesn't exist has nothing to protect.
void requireEditablePosition(int position);
