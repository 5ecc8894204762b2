/*
 * Keeps the POLASYS table and the field objects in tab_ob in step. Opening the table prepares its
 * columns and dated names, then creates the objects or joins them with their rows; a table with
 * too few rows is rebuilt first. Reading the rows fills SYS_Lista and SYS_Values and hands the
 * formulas to the objects. Edits pass a check for duplicate names before they are posted, and the
 * window that shows the table is told of each step by messages.
 */
#include "payroll/system_fields/field_names.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "payroll/definition_tables.h"
#include "payroll/system_fields/catalogue.h"
#include "payroll/system_fields/kind_names.h"
#include "platform/system/window_messages.h"
#include "tables/description/upkeep.h"
#include "tables/row_by_key.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView noField = u"<brak>";

} // namespace

FieldNames::FieldNames() : SYS_Lista{noField.toString()}, SYS_Values{0} {
    last_paint = 0;
    PolaSysT->BeforeOpen = handler(this, &FieldNames::PolaSysTBeforeOpen);
    // The first opening creates the objects, and later ones only join them with their rows.
    PolaSysT->AfterOpen = [this](TDataSet &) {
        _ObjectsCreated ? joinFieldsWithTheirTable() : CreateObjects();
    };
    // Rows can be edited but not added or removed here: there is one for each field, and
    // rebuildFieldTable sees to that.
    PolaSysT->BeforeInsert = PolaSysT->BeforeDelete = refuseSilently;
    PolaSysT->BeforePost = handler(this, &FieldNames::PolaSysTBeforePost);
    PolaSysT->AfterPost = handler(this, &FieldNames::PolaSysTAfterPost);
    PolaSysT->AfterCancel = handler(this, &FieldNames::PolaSysTAfterCancel);
    PolaSysT->AfterScroll = [this](TDataSet &) {
        sendWindowMessage(PolaSysT->_LFormHandle, fieldScrolledMessage, PolaSysT[u"X_I"].AsInteger());
    };
    TmpPolaSysT->BeforeOpen = [this](TDataSet &) {
        placeDefinitions(*TmpPolaSysT, PolaSysT);
        upkeep::addColumn(*TmpPolaSysT, u"Hidden");
    };
}

// The next module may belong to other databases.
FieldNames::~FieldNames() { FreeObjects(); }

void FieldNames::PolaSysTBeforeOpen() {
    placeDefinitions(*PolaSysT);
    upkeep::addColumn(*PolaSysT, u"Hidden");
    // Depends on addColumn reporting a column that it has just added. On later openings the firm's
    // own setting of Filtr stands.
    if (upkeep::addColumn(*PolaSysT, u"Tag"))
        changeRows(*PolaSysT, u"UPDATE POLASYS SET [Filtr]=1 WHERE [X_I]=:Id"_s,
                   {{u"Id"_s, int(SysField::TPodstWymZdrOdl)}});
    for (const catalogue::Entry &entry : catalogue::entries()) {
        if (!catalogue::isNamedByDate(entry.id) || PolaSysT->PermissionDeny())
            continue;
        const QString name = catalogue::textsOn(entry, MainVar::mainCurDate).name.toString();
        // Asked first: an UPDATE waits for whoever is saving, also when it finds nothing to change.
        if (valueByKey(databaseOf(*PolaSysT), u"SELECT [Nazwa] FROM POLASYS"_s, entry.id).toString() != name)
            changeRows(*PolaSysT, u"UPDATE POLASYS SET [Nazwa]=:Name WHERE [X_I]=:Id"_s,
                       {{u"Name"_s, name}, {u"Id"_s, entry.id}});
    }
}

void FieldNames::joinFieldsWithTheirTable() {
    // An opening leads here again by its handler, and then there is little left to do.
    PolaSysT->Reopen();
    if (PolaSysT->PermissionDeny())
        return;
    // Only a shortage leads to a rebuild. A table with more rows than this program has fields is
    // left alone, or the extra rows would be lost.
    if (storedRowCount(*PolaSysT) < SysField::count)
        rebuildFieldTable();
    readFieldTable();
}

// In one transaction: an interruption would lose the users' formulas.
void FieldNames::rebuildFieldTable() {
    inTransaction(PolaSysT->_Bin, [this] {
        // Read before the DELETE, since the formulas and the Hidden marks have no other source.
        // The number, name and activity come from the objects.
        const auto old =
            selectRows(databaseOf(*PolaSysT), u"SELECT [X_I], [Definicja], [Hidden] FROM POLASYS"_s);
        changeRows(databaseOf(*PolaSysT), u"DELETE FROM POLASYS"_s);
        // Slot 0 holds no field. The others are used without a check, so the objects must have
        // been created before.
        for (const std::unique_ptr<TPrzodek> &field : std::span(tab_ob).subspan(1)) {
            // Also moves old to the field's row, from which the formula and Hidden are read below.
            // A field new to the table starts with an empty formula and not hidden.
            const bool existed = old->Locate(u"X_I"_s, field->i_pola);
            insertUnstamped(*PolaSysT, {{u"X_I"_s, field->i_pola},
                                        {u"Numer"_s, field->nr_pola},
                                        {u"Nazwa"_s, field->PobierzNazwe()},
                                        {u"Filtr"_s, field->aktywne},
                                        {u"Definicja"_s, existed ? (*old)[u"Definicja"].AsString() : u""_s},
                                        {u"Hidden"_s, existed && (*old)[u"Hidden"].AsBoolean()}});
        }
    });
    showChanges(*PolaSysT);
    showChanges(*TmpPolaSysT);
    PolaSysT->First();
}

FieldNames::StoredFields FieldNames::readStoredFields() {
    const auto rows =
        selectRows(databaseOf(*PolaSysT),
                   u"SELECT [X_I], [Numer], [Nazwa], [Definicja] FROM POLASYS ORDER BY [Nazwa]"_s);
    StoredFields all;
    for (const TDataSet &row : rows)
        all.push_back({row[u"X_I"].AsInteger(), row[u"Numer"].AsInteger(), row[u"Nazwa"].AsString(),
                       row[u"Definicja"].AsString()});
    return all;
}

void FieldNames::readFieldTable() {
    // The rows are remembered so that lookForChangedFormulas can tell whether the fields have
    // already taken them.
    const std::shared_ptr<const StoredFields> rows = rowsOfFields = storedFields.get();
    // A newer program has added fields, and the catalogue's numbers would collide with theirs.
    const bool renumbered = std::ssize(*rows) > SysField::count && MainVar::mainDLL;
    SYS_Lista = {noField.toString()};
    SYS_Values = {0};
    for (const StoredField &row : *rows) {
        // Ids that this program doesn't know would reach past the objects in tab_ob.
        if (!SysField::exists(row.id))
            continue;
        // Both lists must grow together, as a position in one is looked up in the other. Fields 7
        // and 3, named A and B, give "<brak>", A, B and 0, 7, 3.
        SYS_Lista += row.name;
        SYS_Values.push_back(row.id);
        tab_ob[size_t(row.id)]->definicja = row.formula;
        if (renumbered)
            tab_ob[size_t(row.id)]->nr_pola = row.number;
    }
}

void FieldNames::lookForChangedFormulas() {
    if (!_ObjectsCreated || PolaSysT->PermissionDeny())
        return;
    storedFields.lookAtCounter();
    // Compares addresses, not contents. rowsOfFields keeps the old rows alive, so new ones can't
    // turn up at the same address.
    if (storedFields.get() != rowsOfFields)
        readFieldTable();
}

QString FieldNames::nameOfField(int id) const {
    // An unknown id gives a position past the end, for which value() returns an empty string.
    return SYS_Lista.value(std::ranges::find(SYS_Values, id) - SYS_Values.begin());
}

void FieldNames::PolaSysTBeforePost() {
    // The names are compared with those of the objects, which therefore have to exist.
    CreateObjects();
    const QString name = PolaSysT[u"Nazwa"].AsString();
    for (const std::unique_ptr<TPrzodek> &field : tab_ob)
        if (field && field->i_pola != PolaSysT[u"X_I"].AsInteger() && field->PobierzNazwe() == name) {
            ErrorMsg(u"Pole sytemowe o nazwie \"%1\" już istnieje"_s.arg(name));
            // Stops the post before the window is told to store the field.
            throw AbortException();
        }
    sendWindowMessage(PolaSysT->_LFormHandle, storeFieldMessage, 2);
}

void FieldNames::PolaSysTAfterPost() {
    const int id = PolaSysT[u"X_I"].AsInteger();
    const QString name = PolaSysT[u"Nazwa"].AsString();
    const bool inUse = PolaSysT[u"Filtr"].AsBoolean();
    // Without objects there is nothing to refresh; they take their rows when they are created.
    if (_ObjectsCreated)
        readFieldTable();
    // The table's window has the field store its name. Without a window nobody would.
    if (TPrzodek &field = systemField(id);
        PolaSysT->_LFormHandle == 0 && (field.PobierzNazwe() != name || field.aktywne != inUse))
        field.Zapisz(0, TPrzodek::nameRow);
    nameKindsAfterFields();
    sendWindowMessage(PolaSysT->_LFormHandle, fieldPostedMessage);
}

void FieldNames::PolaSysTAfterCancel() {
    const TPrzodek *shown = SysField::exists(last_paint) ? tab_ob[size_t(last_paint)].get() : nullptr;
    KasujPole();
    // The address of the rows travels as a number, so it holds only as long as the field keeps
    // them. Without a shown field both values are 0.
    sendWindowMessage(PolaSysT->_LFormHandle, fieldEditCancelledMessage,
                      shown ? reinterpret_cast<qint64>(shown->rows().data()) : 0,
                      shown ? shown->ile_pol() : 0);
}
