#pragma once

class RADOTable;

// Before FirmT opens: the columns that older databases lack, and those whose earlier values are kept.
void prepareFirmTable(RADOTable &firms);

// Once for a database: the accounts of fixed assets that came later begin as copies of the older ones.
void CheckFirm_ST_3_18_6();
