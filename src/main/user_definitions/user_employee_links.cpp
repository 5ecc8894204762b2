#include "main/user_definitions/user_employee_links.h"

UserEmployeeLinks::UserEmployeeLinks() = default;
