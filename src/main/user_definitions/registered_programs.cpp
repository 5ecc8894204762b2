#include "main/user_definitions/registered_programs.h"

RegisteredPrograms::RegisteredPrograms() = default;
