#include <dadeve.h>
