#pragma once

// The warning that a set of parameters is missing for a day. Users may switch it off; whatever computes anew
// shows it again.
inline constexpr int missingParameterWarning = 33;
