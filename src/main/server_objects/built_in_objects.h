#pragma once

class RFunc;
class RStoredProc;

// Append the library's own objects in the order of their installation. Their scripts are written for the
// common database and the version of the server that MainVar names at this moment.
void addBuiltInProcedures(RStoredProc &procedures);
void addBuiltInFunctions(RFunc &functions);
