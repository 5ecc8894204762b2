#include "main/user_definitions/translations.h"

Translations::Translations() = default;
