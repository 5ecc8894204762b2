#pragma once

#include <QString>

// Work that a server program does in the background. A job is a row of SERVER, its handle that row's number.
namespace RApi {

bool CheckServer(); // some server program is registered

// Both give 0 and queue nothing without a server program.
int CreateJob(int Ide, const QString &Params);
int CreatePrintJob(int Doc, const QString &Rml, const QString &TN1, const QString &TN2, const QString &TN3,
                   const QString &TN4, int Id1, int Id2, int Id3, int Id4, const QString &Params);

bool WaitForJob(int Handle, int TimeOut); // milliseconds; a job that failed is waited for like one that runs
bool SavePrintJobToFile(int Handle, const QString &FileName);
bool ReleaseJob(int Handle); // with its printouts and messages

} // namespace RApi
