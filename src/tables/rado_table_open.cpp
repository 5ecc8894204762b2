// The step before every open: the connection, the upkeep of the structure, and the fields that a table adds
// to those of its module.

#include "foundation/edition.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "foundation/window_message_numbers.h"
#include "tables/description/create_sql.h"
#include "tables/description/declared_fields.h"
#include "tables/one_look.h"
#include "tables/rado_buffer.h"
#include "tables/rado_table.h"

#include <QDeadlineTimer>
#include <QScopedValueRollback>

#include <algorithm>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

// Preparing a table prepares those that it looks into, and they theirs. A round is all that one outermost
// open prepares: each table is taken once in it, which also ends the circle of two that look at each other.
int openingDepth = 0;
quint64 openingRound = 0;

// Of the user at its last open; another one may have logged in since.
bool selectsUnderFormerRights(const RADOTable &table) {
    if (table.InMemory || table.LPQuery.isEmpty())
        return false;
    const QStringView added = QStringView(table.LRQuery).sliced(table.LPQuery.size());
    return table.RFilter.isEmpty() ? !added.isEmpty() : !added.endsWith(u'(' + table.RFilter + u')');
}

} // namespace

bool RADOTable::isLookupOrTemporary() const {
    return Name.startsWith(u"Lk") || Name.startsWith(u"tblLk") || Name.startsWith(u"Tmp") ||
           Name.startsWith(u"tblTmp");
}

bool RADOTable::IsSystemField(const TField &Field) {
    const QString &name = Field.FieldName;
    return name == u"X_I" || name == u"X_P" || name == u"X_IPCD" ||
           std::ranges::find(tables::stampColumns, name, &tables::Field::name) !=
               std::end(tables::stampColumns);
}

void RADOTable::_DoBeforeOpen() {
    if (!Active())
        DoBeforeOpen();
}

void RADOTable::prepareAsLookupSource() {
    if (Active() || (openingDepth > 0 && PreparedInRound == openingRound))
        return;
    const QScopedValueRollback parsing(ParsingLookups, true);
    DoBeforeOpen();
}

void RADOTable::DoBeforeOpen() {
    if (!ParsingLookups)
        letLeadersCatchUp();
    if (Active())
        return; // one that steers it has opened it
    openingRound += openingDepth == 0;
    PreparedInRound = openingRound;
    const QScopedValueRollback deeper(openingDepth, openingDepth + 1);
    const QScopedValueRollback running(BeforeOpenRunning, true);
    const OneLook definitions; // it needs several lists of them

    OpenStart = quint32(QDeadlineTimer::current().deadline());
    LastMasterIde = BufMasterIde = 0;
    FieldCreateError = ForceSetRef = false;
    takeConnection();
    if (ForceCreate)
        NoLocalCreate = false;
    else if (!NoCreate && !InMemory)
        NoLocalCreate = !CheckVer(false);
    if (FDisableEvents) { // the SELECT stays as it was
        if (selectsUnderFormerRights(*this))
            buildSelect();
        return;
    }

    showHiddenColumns();
    if (!DisableBeforeOpenEvent)
        runBeforeOpenHandler();
    if (Active())
        return; // the handler opened the table itself
    if (!FReopening)
        addOwnFields();
    if (!FCFilterReopening)
        addUserDefinitions();
    ParseLookupFields();
    if (!ParsingLookups)
        openOrdinaryLookups();
    if (!FReopening)
        Buffer = std::make_unique<RBuffer>(*this);
    PreparePermissions();
    buildSelect();
    DoInitializeParameters();
    sendToWindow(beforeOpenMessage);
}

void RADOTable::takeConnection() {
    if (SpecialConnection)
        return;
    TADOConnection *connection = sqlConnection(_Bin);
    const QString text = connection ? connection->ConnectionString : QString();
    if (Connection() && AConnectionString == text)
        return;
    SetConnection(connection);
    AConnectionString = text;
}

void RADOTable::runBeforeOpenHandler() {
    arrNCP.clear();
    TADOQuery::DoBeforeOpen();
    // Recorded only now: after an upkeep that failed, or that was not allowed, the next open tries again.
    if (!NoCreate && !NoLocalCreate && !FieldCreateError)
        CheckVer(true);
    if (Active())
        return;
    if (!CRCRestricted) {
        CRCNeedGen = false;
    } else {
        if (!FindField(u"X_CRC"))
            AddField(TFieldType::Graphic, u"X_CRC"_s);
        if (CreateField(u"X_CRC"_s, TFieldType::Graphic, 0, true, 0, false))
            CRCNeedGen = true;
    }
    AddPCDFields();
}

void RADOTable::addOwnFields() {
    BatchDetails = std::ranges::any_of(MasterDetail, [](const TMasterDetail &entry) {
        return entry.DTable->LockType == TLockType::BatchOptimistic;
    });
    if (std::exchange(FirstOpen, false))
        OriginIndexFieldNames = IndexFieldNames;
    AddSystemFields();
    SetSysDisplayLabels();
    CreateLpField();
    CheckSysFields();
    SetLogRecord();
}

void RADOTable::addUserDefinitions() {
    _AddUserFields({});
    CheckUserTriggers();
    CheckUserActions();
    EncryptFieldsLength();
    CheckFieldsLength();
    if (!DisableBeforeOpenEvent)
        GetSmallIntValTables();
}

// --- Fields of the table's own

// A table that opens on its owner's SQL text has no say in its columns, and gets neither stamps nor employer.
void RADOTable::AddSystemFields() {
    if (!AutoSystemFields || TableName.isEmpty() || isLookupOrTemporary() || Name == u"RefT" ||
        Name == u"VerT" || Name == u"HighT")
        return;
    for (const tables::Field &stamp : tables::stampColumns) {
        const QString name = stamp.name.toString();
        const TFieldType type = fieldTypeOf(stamp.type);
        const bool addedBefore = SystemFieldNames.removeOne(name);
        if (TField *field = FindField(name); !field) {
            AddField(type, name);
        } else if (addedBefore) { // to the end, as the same object: others may point to it
            field->SetDataSet(nullptr);
            field->SetDataSet(this);
        } else {
            continue;
        }
        CreateField(name, type, 0, type == TFieldType::SmallInt, 0, false);
        SystemFieldNames += name;
    }
}

void RADOTable::AddPCDFields() {
    if (!AutoPCDFields || TableName.isEmpty() || TableName == u"PRACODAWCY")
        return;
    if (_Bin || !mainPracAsFirm) { // the firm before may have had them, whose tables have the column
        for (const QString &name : {u"Firma_pracodawca"_s, u"X_IPCD"_s})
            if (SystemFieldNames.removeOne(name))
                delete FindField(name);
        return;
    }
    if (!FindField(u"X_IPCD")) {
        SystemFieldNames += u"X_IPCD"_s;
        TField &employer = AddField(TFieldType::Integer, u"X_IPCD"_s);
        if (Name == u"tblListaObecn") // groups its rows
            employer.Origin = u"max([X_IPCD])"_s;
    }
    CreateField(u"X_IPCD"_s, TFieldType::Integer, 0, false, 0, false);

    const bool isDetail = !MasterFields.isEmpty() || !DetailFields.isEmpty() || PFilter.contains(u"]=:");
    if (isDetail || NoLpField || isLookupOrTemporary() || FindField(u"Firma_pracodawca"))
        return;
    SystemFieldNames += u"Firma_pracodawca"_s;
    TField &name = AddField(TFieldType::String, u"Firma_pracodawca"_s);
    name.SetDisplayLabel(u"Firma-pracodawca"_s);
    name.ReadOnly = true;
    name.FieldKind = TFieldKind::Lookup;
    name.LookupDataSet = FindTableByName(u"PRACODAWCY"_s);
    name.KeyFields = u"X_IPCD"_s;
    name.LookupKeyFields = u"X_I"_s;
    name.LookupResultField = u"Pracodawca"_s;
}

void RADOTable::CreateLpField() {
    if (LpFieldCreated || NoLpField || isLookupOrTemporary() || FindField(u"Lp"))
        return;
    TField &number = AddField(TFieldType::Integer, u"Lp"_s);
    if (TableName.isEmpty() || edition().lpIsRecordNumber)
        number.FieldKind = TFieldKind::Calculated;
    else
        number.Origin = u"(0)"_s;
    LpFieldCreated = true;
}

void RADOTable::CheckSysFields() {
    FIsF7Field = FindField(u"X_F7");
    FIsF7DateField = FindField(u"X_F7DataCzas");
    FIsCRCField = FindField(u"X_CRC");
    FIsKolField = FindField(u"X_J");
    FIsHighField |= FindField(u"X_P") != nullptr;
    FIsIdeField |= FindField(u"X_I") != nullptr;
}

void RADOTable::SetSysDisplayLabels() {
    for (TField *field : Fields()) {
        QString label = field->DisplayLabel();
        if (label.startsWith(u"X_"))
            label.replace(0, 2, u'@');
        field->SetDisplayLabel(label == u"@J" ? u"Kol"_s : label == u"@I" ? u"Ide"_s : label);
    }
}

// --- Parameters

void RADOTable::DoInitializeParameters() {
    if (_InitializeMasterParam)
        InitializeMasterParam();
    if (InitializeParameters)
        InitializeParameters(*this);
}

void RADOTable::InitializeMasterParam() {
    const RADOTable *master = MasterTable();
    TParam *link = Parameters.FindParam(MasterFields);
    if (!_CustomMasterDetail || !master || !master->Active() || !link || link->Value.toInt() > 0)
        return;
    link->Value = master->State() == TDataSetState::Insert ? master->LastI : masterValue();
}

// --- Tables without a server

void RADOTable::MemoryOpen() {
    Close();
    InMemory = SpecialConnection = true;
    AutoSystemFields = AutoPCDFields = false;
    SetSQL({});
    SetConnection(nullptr);
    SetDisableEvents(true);
    FieldDefs.Clear();
    Open();
    CheckUserTriggers();
}
