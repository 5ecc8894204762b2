#pragma once

#include "main/connected_modules.h"

// The connected modules with the few steps that an administrator and a login take.
class Rights : public ConnectedModules {
protected:
    void SetUp() override;
    void TearDown() override;

    static TField &groupField(QStringView name) { return RDM->RightsT->FieldByName(name); }
    static void beginGroup(const QString &name); // left unposted
    static int addGroup(const QString &name);
    static void goToGroup(QStringView name);

    // Of the current group, as stored: F6, F7, F8, F6A, F8A as digits, then F and FILTR. "11100|1|[X_I]=2"
    static QString storedRight(const QString &table);
    static void setRight(const QString &table, const SqlParameters &values);

    static void logInTo(int group);                  // as user 7, made for it
    static QString rightsOf(const RADOTable &table); // the five switches in the same order, and the R filter

    static inline const QString aborted = AbortException().message();
};
