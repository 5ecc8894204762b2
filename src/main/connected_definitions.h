#pragma once

// Whether a firm pays by definitions of its own is settled when it is connected. Another program may change
// that since, and this one would go on by those that are in force no more: throws then.
void refuseFormerDefinitions();
