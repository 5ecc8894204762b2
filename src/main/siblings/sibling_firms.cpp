#include "main/siblings/sibling_firms.h"

#include "main/data.h"
#include "main/firms/firm_defaults.h"
#include "main/siblings/sibling_accounts.h"
#include "main/siblings/sibling_rows.h"
#include "tables/row_by_key.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

bool holdsText(const TField &field) { return isTextType(field.DataType()) || isMemoType(field.DataType()); }

void copyFirm(const RADOTable &own, TDataSet &firm) {
    for (const TField *field : own.Fields()) {
        TField *there = firm.FindField(field->FieldName == u"X_I_Kraj" ? u"X_IKraj"_s : field->FieldName);
        if (there && holdsText(*there))
            there->SetAsString(field->AsString());
        else if (there)
            there->SetValue(field->Value());
    }
}

// Each program numbers tax offices by itself, so they are known by their names.
Variant officeInSibling(TADOConnection &sibling, int ownIde) {
    const auto own = rowByKey(commonDatabase, u"SELECT * FROM URZSKARB WITH (NOLOCK)"_s, ownIde);
    const QString name = own->FieldByName(u"Nazwa").AsString();
    if (name.isEmpty())
        return {};
    const auto office = siblings::openQuery(
        sibling, u"SELECT * FROM URZSKARB WITH (NOLOCK) WHERE [Nazwa]=:Name"_s, {{u"Name"_s, name}});
    if (office->IsEmpty()) {
        office->Insert();
        siblings::copyFields(*own, *office, {u"X_I", u"X_IBank"}); // banks are numbered anew as well
        siblings::postRow(*office, u"URZSKARB"_s);
    }
    return office->FieldByName(u"X_I").Value();
}

void CheckUrzSkarb(TADOConnection &sibling, const RADOTable &own, TDataSet &firm) {
    for (const QStringView column : {u"X_IUrzad", u"X_IUrzadZagr"})
        if (TField *there = firm.FindField(column); there && own.FieldByName(column).AsInteger() != 0)
            there->SetValue(officeInSibling(sibling, own.FieldByName(column).AsInteger()));
}

} // namespace

void SiblingFirms::SynchronizeThisFirm() {
    if (Synchronizing)
        return;
    const QScopedValueRollback atWork(SynchronizingFirm, true);
    forEachSibling([this](const QString &ProgramName, TADOConnection &sibling) {
        writeFirm(ProgramName, sibling);
        if (DM->firmaLastNazwa.isEmpty())
            writeAccountsOfFirm(sibling, DM->FirmT[u"X_I"].AsInteger());
    });
}

void SiblingFirms::writeFirm(const QString &ProgramName, TADOConnection &sibling) {
    const RADOTable &own = *DM->FirmT;
    const bool isNew = DM->firmaLastNazwa.isEmpty();
    const auto firm = siblings::beginWriting(sibling,
                                             {.table = u"FIRM"_s,
                                              .ide = own[u"X_I"].AsInteger(),
                                              .name = isNew ? own[u"Nazwa"].AsString() : DM->firmaLastNazwa},
                                             isNew);
    if (!firm)
        return;
    copyFirm(own, *firm);
    CheckUrzSkarb(sibling, own, *firm);
    setDefaults(ProgramName, *firm);
    constexpr int healthService = 2; // the only kind that the siblings tell from the others
    if (TField *kind = firm->FindField(u"Rodzaj_jednostki"))
        kind->SetAsInteger(own[u"Rodzaj_jednostki"].AsInteger() == healthService ? 1 : 0);
    siblings::postRow(*firm, u"FIRM"_s);
}

void SiblingFirms::setDefaults(const QString &ProgramName, TDataSet &firm) {
    const bool onlyIfNull = firm.State() == TDataSetState::Edit;
    const bool keepsBooks = ProgramName == u"FK",
               sharesDatabase = conFK->ConnectionString == conFak->ConnectionString;
    if (keepsBooks)
        firmaSetFKFields(firm, onlyIfNull);
    if (!keepsBooks || sharesDatabase)
        firmaSetFakturyFields(firm, onlyIfNull);
    firmaSetCommonFields(firm, ProgramName);
}
