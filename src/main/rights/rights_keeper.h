#pragma once

// The logged-in user may change the groups of rights, and so give himself whatever he lacks: ADMIN, and those
// whom he trusts with it.
bool keepsRights();
