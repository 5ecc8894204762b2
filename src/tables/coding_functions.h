#pragma once

class RFunc;

// Adds dbo.fn_Ord and dbo.fn_Byte, each for the company's and for the common database: the server needs them
// to decode coded columns (DecodeFieldSQL).
void addCodingFunctions(RFunc &functions);
