#include "main/user_definitions/user_table_register.h"

UserTableRegister::UserTableRegister() = default;
