#pragma once

#include "main/synchronisation.h"
#include "main/synchronisation_components.h"

#include <functional>
#include <memory>

class TADOConnection;

// Where the siblings' databases lie, and the connections to them. A program is named by its code: "FK" keeps
// the books, "Fak" writes invoices, and "Pla" is this one. Each has a row in ZASync.
class SiblingConnections : public virtual SynchronisationComponents, public virtual Synchronisation {
public:
    SiblingConnections();
    ~SiblingConnections() override;

    // Each call makes the connections anew, so no pointer to one may be kept. A sibling that can't be reached
    // is reported and left out.
    void RefreshConnections();
    void OpenConnections();
    void CloseConnections();

    TADOConnection *GetConnection(const QString &ProgramName) const;
    static QString GetProgramName(const QString &ProgramName); // as users know it
    static QString GetDatabaseName(const QString &ProgramName);

    void reopenTable() override { tblZASync->Reopen(); }
    bool IsZAksiega() override;

    std::unique_ptr<TADOConnection> conFK, conFak, conPla;
    bool frmZASyncVisible = false; // a window shows by itself which siblings can be reached

protected:
    using Step = std::function<void(const QString &ProgramName, TADOConnection &sibling)>;
    void forEachSibling(const Step &step); // that can be reached now

private:
    void conOpen(const QString &ProgramName);
    void forgetLocation(int ide);
};
