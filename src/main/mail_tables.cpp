#include "main/mail_tables.h"

#include "foundation/lib_files.h"
#include "platform/system/system_path.h"
#include "tables/rows_by_sql.h"

#include <QFileInfo>
#include <QScopeGuard>

using namespace Qt::StringLiterals;

namespace {

constexpr int mostAttachments = 5;

} // namespace

MailTables::MailTables() {
    MailBookT->AfterOpen = handler(this, &MailTables::MailBookTAfterOpen);
    MailBookT->BeforeEdit = MailBookT->BeforeDelete = handler(this, &MailTables::protectEntriesOfSystem);
    MailBookT->OnNewRecord = [](TDataSet &entry) { entry[u"RODZAJ"].SetAsInteger(ownAddress); };
}

void MailTables::MailBookTAfterOpen() {
    if (!MailBookT->IsEmpty())
        return;
    const QString insert = u"INSERT INTO MAILBOOK ([X_IREC], [NAZWA], [ADRES], [RODZAJ]) "_s;
    // Behind a filter the book only looks empty.
    if (!selectRows(u"SELECT TOP 1 [X_I] FROM MAILBOOK"_s)->IsEmpty())
        return;
    // Row by row, as not every server reads two databases in one statement.
    const auto addFromCommon = [&](const QString &select, const SqlParameters &parameters, int kind) {
        for (const TDataSet &row : selectRows(commonDatabase, select, parameters))
            changeRows(insert + u"VALUES (:Record, :Name, :Address, :Kind)"_s,
                       {{u"Record"_s, row.Fields()[0]->Value()},
                        {u"Name"_s, row.Fields()[1]->Value()},
                        {u"Address"_s, row.Fields()[2]->Value()},
                        {u"Kind"_s, kind}});
    };
    addFromCommon(u"SELECT [X_I], [Nazwa], [Email] FROM FIRM WHERE LEN([Email])>0"_s, {}, firmAddress);
    addFromCommon(u"SELECT [X_I], [Nazwisko]+' '+[Imie], [E_mail] FROM OWNERS "
                  u"WHERE [X_IFirma]=:Firm AND LEN([E_mail])>0"_s,
                  {{u"Firm"_s, FirmT->Active() ? FirmT[u"X_I"].AsInteger() : LastConnectedIde}},
                  ownerAddress);
    changeRows(insert + u"SELECT A.[X_I], A.[Nazwisko]+' '+A.[Imie], B.[K_E_mail], '2' FROM PRACOWNK A "
                        u"LEFT JOIN ADRES B ON A.[X_I]=B.[X_IPracownik] WHERE LEN(B.[K_E_mail])>0"_s);
    MailBookT->Requery();
}

void MailTables::protectEntriesOfSystem() {
    if (InMailForm && MailBookT[u"RODZAJ"].AsInteger() < ownAddress)
        throw AbortException();
}

bool MailTables::findEntry(int Rodzaj, int Ide) {
    return MailBookT->Active() && MailBookT->Locate(u"RODZAJ;X_IREC"_s, Variant::Array{Rodzaj, Ide});
}

void MailTables::ActualMailBook(int Rodzaj, int Ide, const QString &Nazwa, const QString &Adres) {
    if (!MailBookT->Active() || Adres.isEmpty())
        return DeleteMailBook(Rodzaj, Ide);
    if (findEntry(Rodzaj, Ide)) {
        MailBookT->Edit();
    } else {
        MailBookT->Insert();
        MailBookT[u"RODZAJ"].SetAsInteger(Rodzaj);
        MailBookT[u"X_IREC"].SetAsInteger(Ide);
    }
    MailBookT[u"NAZWA"].SetAsString(Nazwa);
    MailBookT[u"ADRES"].SetAsString(Adres);
    MailBookT->Post();
}

void MailTables::DeleteMailBook(int Rodzaj, int Ide) {
    if (findEntry(Rodzaj, Ide))
        MailBookT->Delete();
}

void MailTables::InsertIntoMailBox(const QString &Adres, const QString &AdresDW, const QString &Temat,
                                   const QString &Opis, TDateTime DataCzas, const QStringList &Files) {
    MailBoxT->PFilter = u"[X_I]=0"_s; // the waiting messages and their files need not be read
    const auto showAllAgain = qScopeGuard([this] { MailBoxT->PFilter.clear(); });
    MailBoxT->Reopen();
    MailBoxT->Insert();
    MailBoxT[u"Adres"].SetAsString(Adres);
    MailBoxT[u"AdresDW"].SetAsString(AdresDW);
    MailBoxT[u"Temat"].SetAsString(Temat);
    MailBoxT[u"Opis"].SetAsString(Opis);
    MailBoxT[u"DataCzas"].SetAsDateTime(DataCzas);
    for (int n = 1; const QString &path : Files.mid(0, mostAttachments)) {
        TField &name = MailBoxT->FieldByName(u"File%1"_s.arg(n));
        name.SetAsString(fittingFileName(path, name.Size));
        if (QFileInfo(systemPath(path)).isFile())
            static_cast<TBlobField &>(MailBoxT->FieldByName(u"Zal%1"_s.arg(n))).LoadFromFile(path);
        ++n;
    }
    MailBoxT->Post();
}
