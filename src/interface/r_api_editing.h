#pragma once

// Changing the rows of an opened table: the user's rights, the steps of a change, and the table's switches.
namespace RApi {

bool TableCanInsert(int Handle);
bool TableCanEdit(int Handle);
bool TableCanDelete(int Handle);

bool TableInsert(int Handle);
bool TableEdit(int Handle);
bool TablePost(int Handle);
bool TableCancel(int Handle);
bool TableDelete(int Handle);

void TableSaveRecord(int Handle);
void TableSetFromBufInsert(int Handle);

bool TableDisableEvents(int Handle, bool Value);
bool TableDisableUserActions(int Handle, bool Value);
bool TableDisableMasterDetail(int Handle, bool Value);

void TableDoUserActions(int Handle);
int CheckTableUserActions(int Handle, int Ide);

} // namespace RApi
