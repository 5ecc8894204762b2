#pragma once

#include <QString>

class TDataSet;

// Who approved or rejected a request, and when: the columns Zatwierdzil_wniosek and Data_zatw that stand
// beside Status in every register to which employees may apply.

enum ApprovalStatus { statusApproved = 0, statusPlanned = 1, statusRejected = 2 };

bool isWebUser(); // the logged-in user belongs to the group of the web application

QString nameOfApprover();          // of the logged-in user
void stampApproval(TDataSet &row); // the logged-in user, now
void clearApproval(TDataSet &row);
void stampStatus(TDataSet &row); // a planned row has no stamp, any other gets one

// The usual rule before a post: a status other than that with which the edit began is stamped, unless a web
// user set it.
void stampChangedStatus(TDataSet &row, int oldStatus);

// The rule where status 0 is an application: only the first decision is stamped.
void stampFirstDecision(TDataSet &row);
