#pragma once

// The lengths that the current employee's employments store grow with each day, up to their ends. One that
// can't be stored stays as it was.
void updateEmploymentLengths();
