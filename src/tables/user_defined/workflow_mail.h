#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

class RADOTable;

// A mail about a table's row, sent by the actions that users define.
struct WorkflowMail {
    QString recipients, copies, blindCopies, subject, body;
    QString attachment;                        // a file
    std::optional<QByteArray> attachedContent; // goes into that file first
    QString report;                            // told to the user once the mail went out
    bool isPlainText = false;                  // else HTML
    bool isForWindow = false;                  // a program with windows shows it instead
};

// Within a transaction the mail waits for the commit: it can't be taken back, and while a mail server thinks
// nobody else could write. In library mode a failure becomes a part of the last information, as the row is
// stored already; else it throws.
void sendWorkflowMail(RADOTable &table, WorkflowMail mail);
void addToLastInfo(const QString &text); // behind what stands there
