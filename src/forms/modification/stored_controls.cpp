/*
 * Reads and writes what users change on forms: a row in CONTROLS for a form and control, and typed
 * captions in LABELINIT. Each access first asks whether the common database can be read, and
 * otherwise does nothing or answers with nothing. Lists of SqlParameters serve twice, as values
 * and as the names from which the statements are put together. Bounds are stored in designed units
 * and positions typed as text are checked on their way to the database.
 */
#include "forms/modification/stored_controls.h"

#include "forms/designed_size.h"
#include "forms/label_captions.h"
#include "forms/modification/composites.h"
#include "foundation/sql_helpers.h"
#include "platform/ado/ado_query.h"
#include "platform/system/exception.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// " 12 " gives 12. An empty text throws as well, so a layout must have all four of its numbers
// filled in.
int wholeNumber(const QString &typed) {
    bool isNumber = false;
    const int number = typed.trimmed().toInt(&isNumber);
    if (!isNumber)
        throw Exception(u"'%1' is not a valid integer value"_s.arg(typed));
    return number;
}

bool canStoreControls() { return canReadCommonDatabase() && TableExists(u"CONTROLS"_s, commonDatabase); }

// Each column's parameter has its name.
QString joined(const SqlParameters &columns, const QString &pattern, const QString &separator) {
    // arg fills in both places of a pattern: columns L and T with "[%1]=:%1" give "[L]=:L,
    // [T]=:T".
    QStringList parts;
    for (const auto &[name, value] : columns)
        parts += pattern.arg(name);
    return parts.join(separator);
}

// Keeps the order and drops no duplicates; a column in two of the lists would be named twice in
// the statement.
SqlParameters all(std::initializer_list<SqlParameters> lists) {
    SqlParameters columns;
    for (const SqlParameters &list : lists)
        columns.insert(columns.end(), list.begin(), list.end());
    return columns;
}

// Table and column names become part of the statement's text, so they must be constants of the
// program; only values travel as parameters.
void insert(const QString &table, const SqlParameters &columns) {
    changeRows(commonDatabase,
               u"INSERT INTO %1 (%2) VALUES (%3)"_s.arg(table, joined(columns, u"[%1]"_s, u", "_s),
                                                        joined(columns, u":%1"_s, u", "_s)),
               columns);
}

// Changes the row with that key, or adds it.
void store(const QString &table, const SqlParameters &key, const SqlParameters &values,
           const SqlParameters &ofNewRow = {}) {
    const QString statement = u"UPDATE %1 SET %2 WHERE %3"_s.arg(
        table, joined(values, u"[%1]=:%1"_s, u", "_s), joined(key, u"([%1]=:%1)"_s, u" AND "_s));
    // No row changed means that there is none yet. The values in ofNewRow reach only the
    // insertion, so that an existing row keeps its own.
    if (changeRows(commonDatabase, statement, all({values, key})) <= 0)
        insert(table, all({key, values, ofNewRow}));
}

// Through storedName a composite can be given by the name of its live panel and still finds its
// row.
SqlParameters keyOf(const QString &form, const QString &control) {
    return {{u"FormName"_s, form}, {u"Name"_s, storedName(control)}};
}

// The row must not depend on the scale of this screen; onScreen is the way back when it is read.
SqlParameters columnsOf(const QRect &bounds) {
    return {{u"L"_s, asDesigned(bounds.x())},
            {u"T"_s, asDesigned(bounds.y())},
            {u"W"_s, asDesigned(bounds.width())},
            {u"H"_s, asDesigned(bounds.height())}};
}

SqlParameters columnsOf(const ControlProperties &control) {
    constexpr int longestCaption = 80; // of the column; windows may have longer ones
    const ControlLayout &web = control.web;
    // Throws when a position, a size or the order is no whole number. The table goes into column
    // Text and the field into FName; readProperties relies on the same pairing.
    return all({columnsOf(boundsOf(control.application)),
                {{u"Parent"_s, control.application.parent},
                 {u"W_L"_s, wholeNumber(web.left)},
                 {u"W_T"_s, wholeNumber(web.top)},
                 {u"W_W"_s, wholeNumber(web.width)},
                 {u"W_H"_s, wholeNumber(web.height)},
                 {u"W_Parent"_s, web.parent},
                 {u"Caption"_s, control.caption.left(longestCaption)},
                 {u"FName"_s, control.field},
                 {u"Enabled"_s, control.isEnabled},
                 {u"ReadOnly"_s, control.isReadOnly},
                 {u"Text"_s, control.table},
                 {u"Ext"_s, control.extensions},
                 {u"Order"_s, wholeNumber(control.order)},
                 {u"_Visible"_s, control.application.isVisible},
                 {u"W_Visible"_s, web.isVisible},
                 {u"CType"_s, control.kind},
                 {u"Modul"_s, control.module}}});
}

} // namespace

QRect boundsOf(const ControlLayout &layout) {
    return {wholeNumber(layout.left), wholeNumber(layout.top), wholeNumber(layout.width),
            wholeNumber(layout.height)};
}

// After a move or a sizing only the four bounds change. Without a row one is added that holds
// little else, which is why readProperties has to cope with an empty kind.
void storeBounds(const QString &form, const QString &control, const QRect &bounds) {
    if (canStoreControls())
        store(u"CONTROLS"_s, keyOf(form, control), columnsOf(bounds),
              {{u"Enabled"_s, true}, {u"Visible"_s, true}});
}

// Expects a record filled by the control itself: its name is the key, and what is empty in it
// decides what is taken from the row. Without a row it stays as it is.
void readProperties(const QString &form, ControlProperties &control) {
    if (!canStoreControls())
        return;
    const auto rows =
        selectRows(commonDatabase,
                   u"SELECT [Ext], [Order], [_Visible], [L], [W_L], [W_T], [W_W], [W_H], "
                   "[W_Parent], [W_Visible], [Modul], [CType], [Caption], [FName], [Text], [ReadOnly] "
                   "FROM CONTROLS WHERE ([FormName]=:FormName) AND ([Name]=:Name)"_s,
                   keyOf(form, control.name));
    if (rows->Eof())
        return;
    const TDataSet &row = *rows;
    const auto number = [&](QStringView column) {
        return QString::number(row.FieldByName(column).AsInteger());
    };
    control.extensions = row[u"Ext"].AsString();
    control.order = number(u"Order");
    control.module = row[u"Modul"].AsString();
    control.application.isVisible = row[u"_Visible"].AsBoolean();
    // The live position of a control parked out of sight says nothing, so the dialog gets the
    // stored one. applyProperties in turn keeps the control parked.
    if (control.application.left.toInt() == outOfSight)
        control.application.left = QString::number(onScreen(row[u"L"].AsInteger()));
    control.web = {.left = number(u"W_L"),
                   .top = number(u"W_T"),
                   .width = number(u"W_W"),
                   .height = number(u"W_H"),
                   .parent = row[u"W_Parent"].AsString(),
                   .isVisible = row[u"W_Visible"].AsBoolean()};
    // What the control itself doesn't tell must not get lost, such as the filter of a file's name.
    if (const QString kind = row[u"CType"].AsString(); !kind.isEmpty())
        control.kind = kind;
    // For these three the control goes before the row, which only fills gaps; with the kind it is
    // the other way round.
    for (const auto &[told, column] : {std::pair(&control.caption, QStringView(u"Caption")),
                                       {&control.field, u"FName"},
                                       {&control.table, u"Text"}})
        if (told->isEmpty())
            *told = row.FieldByName(column).AsString();
    // Either of the two is enough; a row can't make a read-only control writable.
    control.isReadOnly = control.isReadOnly || row[u"ReadOnly"].AsBoolean();
}

void storeProperties(const QString &form, const ControlProperties &control, bool withCaption) {
    if (!canStoreControls())
        return;
    // Built before anything is written, so a wrong number throws and leaves the database as it
    // was.
    SqlParameters columns = columnsOf(control);
    // The column is left out, not emptied, so an existing row keeps the caption it has.
    if (!withCaption)
        std::erase_if(columns, [](const auto &column) { return column.first == u"Caption"; });
    store(u"CONTROLS"_s, keyOf(form, control.name), columns, {{u"Visible"_s, true}});
    // Changes a LABELINIT row but adds none, unlike storeCaption. The caption goes there in full,
    // while CONTROLS gets its first 80 characters.
    if (!withCaption)
        return;
    // What somebody has typed over a label goes before the row's caption.
    changeRows(commonDatabase,
               u"UPDATE LABELINIT SET [VALUE]=:Caption WHERE ([SECTION]=:Form) AND ([KEY]=:Name)"_s,
               {{u"Caption"_s, control.caption}, {u"Form"_s, form}, {u"Name"_s, control.name}});
}

// False without a connection too, so it doesn't prove that there is no row.
bool isStored(const QString &form, const QString &control) {
    return canStoreControls() &&
           !selectRows(commonDatabase,
                       u"SELECT [X_I] FROM CONTROLS WHERE ([FormName]=:FormName) AND ([Name]=:Name)"_s,
                       keyOf(form, control))
                ->Eof();
}

void storeNewControl(const QString &form, const ControlProperties &control) {
    if (!canStoreControls())
        return;
    try {
        // The columns are built inside the try, so a position that is no number is passed over as
        // silently as a failed insertion.
        insert(
            u"CONTROLS"_s,
            all({keyOf(form, control.name), columnsOf(control), {{u"Visible"_s, true}, {u"New"_s, true}}}));
    } catch (const Exception &) {
    }
}

QStringList namesOfModules() {
    QStringList names;
    if (canReadCommonDatabase() && TableExists(u"USERMODS"_s, commonDatabase))
        for (const TDataSet &row : selectRows(commonDatabase, u"SELECT [Nazwa] FROM USERMODS"_s))
            names += row.FieldByName(u"Nazwa").AsString();
    return names;
}

// The label's name is the key as it stands, without storedName.
void storeCaption(const QString &form, const QString &label, const QString &caption) {
    if (canReadCommonDatabase())
        store(u"LABELINIT"_s, {{u"SECTION"_s, form}, {u"KEY"_s, label}}, {{u"VALUE"_s, caption}});
}
