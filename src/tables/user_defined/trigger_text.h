#pragma once

#include <QStringList>

// What stands in a user's trigger (DEF of USERTRIGGERS) beside its SQL.
namespace rado {

// The statements of a trigger: lines that hold only "go" part them.
QStringList triggerStatements(const QString &definition);

// Directives tell what else a statement concerns or does. Each function takes its own off the statement.
// These have a line for themselves, whose rest is what they name:
QString GetOnChangeFields(QString &statement); // "onchange={KWOTA}{DATA}": the fields whose change it is for
QString GetOnEdit(QString &statement);         // "doedit BANKI": the table that is put into edit afterwards
QString GetOnPost(QString &statement);         // "dopost BANKI": the table that is posted
// These stand anywhere:
bool GetOnScroll(QString &statement); // "doscroll": the table acts as after a move
bool GetOnCancel(QString &statement); // "docancel": an error also takes the row's changes back

// The tables that a statement writes, without database and owner.
QStringList changedTables(const QString &statement);

} // namespace rado
