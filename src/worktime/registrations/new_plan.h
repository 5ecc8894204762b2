#pragma once

// Once the plan of the card that is being changed isn't any more what it was: days that were only filled are
// registered as they are planned now, and the others count against it.
void registerNewPlan();
