#pragma once

// A closed list whose pay the leave has lowered, though another list pays it.
bool hasLoweredClosedList(int leave, int employment);
