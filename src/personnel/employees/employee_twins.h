#pragma once

class RADOTable;

// What an employee must not share with another one, checked before his row is posted. Removed employees don't
// count. Each stops the post by an exception.

void checkNameOfEmployee(RADOTable &employees);       // asks
void checkIdentifierOfEmployee(RADOTable &employees); // asks, or refuses where the firm wants that
void checkLoginOfEmployee(RADOTable &employees);      // refuses, and switches the login off
