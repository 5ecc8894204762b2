#include "worktime/at_work.cpp" // the fixture of this folder's tests too
