#include <dadeve10.h>
