// SET, USE and DBCC USEROPTIONS.
#include "platform/sqlserver/run/interpreter.h"

#include "platform/sqlserver/functions/convert.h"
#include "platform/sqlserver/run/results.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

// The position in this list is the number of the enumerator: setDateFormat() casts it to
// DateOrder, and DBCC USEROPTIONS goes back from DateOrder to the name. Both lists must therefore
// keep one order.
const QStringList dateOrders{u"mdy"_s, u"dmy"_s, u"ymd"_s, u"ydm"_s, u"myd"_s, u"dym"_s}; // as in Settings

// The server has one behaviour for each of these options, and accepts the value that names it; where that is
// empty, any value leads to the same results.
struct FixedOption {
    QStringView name, value;
};

// A row without a second text takes any value. SET ROWCOUNT 0 passes, while SET ROWCOUNT 10 finds
// its row but not its value, so setOption() returns false and the statement fails as not
// supported.
constexpr FixedOption fixedOptions[] = {
    {u"ANSI_NULLS", u"ON"},
    {u"ANSI_NULL_DFLT_ON", u"ON"},
    {u"ANSI_PADDING", u"ON"},
    {u"ANSI_WARNINGS", u"ON"},
    {u"CONCAT_NULL_YIELDS_NULL", u"ON"},
    {u"CURSOR_CLOSE_ON_COMMIT", u"OFF"},
    {u"FMTONLY", u"OFF"},
    {u"IMPLICIT_TRANSACTIONS", u"OFF"},
    {u"NOEXEC", u"OFF"},
    {u"NUMERIC_ROUNDABORT", u"OFF"},
    {u"ROWCOUNT", u"0"},
    {u"ARITHABORT"},
    {u"DEADLOCK_PRIORITY"},
    {u"LOCK_TIMEOUT"},
    {u"TEXTSIZE"},
};

// The comparison is exact, so a value in small letters is refused as a syntax error too.
bool isOn(const QString &value) {
    if (value != u"ON" && value != u"OFF")
        fail(Error::SyntaxNear, {value});
    return value == u"ON";
}

void setDateFormat(Settings &settings, const QString &value) {
    // Blanks and case don't matter: " DMY " is found at 1.
    const qsizetype order = dateOrders.indexOf(value.trimmed().toLower());
    if (order < 0)
        fail(Error::InvalidDateOrder, {value});
    settings.dateOrder = Settings::DateOrder(order);
}

void setFirstWeekday(Settings &settings, const QString &value) {
    // toInt() gives 0 for a text that is no number, so the check of the range refuses that as
    // well.
    const int day = value.toInt();
    if (day < 1 || day > 7)
        fail(Error::InvalidFirstWeekday, {value});
    settings.firstWeekday = day;
}

// Only the calendar follows the language; messages and the names of months stay English.
bool setLanguage(Settings &settings, const QString &value) {
    // Polish means day before month and a week from Monday (1), English month before day and a
    // week from Sunday (7). Both overwrite what DATEFORMAT and DATEFIRST have set before.
    const bool polish = value == u"polish" || value == u"polski";
    if (!polish && value != u"us_english" && value != u"english")
        return false;
    settings.dateOrder = polish ? Settings::DateOrder::dmy : Settings::DateOrder::mdy;
    settings.firstWeekday = polish ? 1 : 7;
    return true;
}

// False: the server can't behave so.
bool setOption(SessionState &session, const QString &name, const QString &value) {
    Options &options = session.options;
    if (name == u"NOCOUNT") {
        options.noCount = isOn(value);
    } else if (name == u"XACT_ABORT") {
        options.abortOnError = isOn(value);
    } else if (name == u"QUOTED_IDENTIFIER") {
        options.quotedIdentifiers = isOn(value);
    } else if (name == u"DATEFORMAT") {
        setDateFormat(session.settings, value);
    } else if (name == u"DATEFIRST") {
        setFirstWeekday(session.settings, value);
    } else if (name == u"LANGUAGE") {
        return setLanguage(session.settings, value.toLower());
    } else if (name == u"TRANSACTION ISOLATION LEVEL") {
        options.isolationLevel = value.toLower();
        // "read committed" and "read uncommitted" begin so and hold nothing. "repeatable read" and
        // "serializable" don't, and with them Interpreter::start() locks for writing even the
        // databases that a plan only reads, as long as a transaction is open.
        options.holdsReads = !options.isolationLevel.startsWith(u"read ");
    } else {
        // An unknown name ends at std::end, which must be tested before the row is looked at.
        const auto *fixed = std::ranges::find(fixedOptions, QStringView(name), &FixedOption::name);
        return fixed != std::end(fixedOptions) && (fixed->value.isEmpty() || fixed->value == value);
    }
    return true;
}

} // namespace

void Interpreter::perform(const syntax::SetOption &set) {
    QString value = set.value;
    // The value may be a variable, of the routine or of the system, since variable() finds both.
    // It becomes text first, so that an integer in @day goes through the same checks as a number
    // written out.
    if (value.startsWith(u'@')) {
        const std::optional<Input> held = variable(value);
        if (!held)
            fail(Error::VariableNotDeclared, {value});
        value = QString::fromUtf8(
            convert(input(held->slot), held->type, {ado::Type::NVarCharMax}, 0, session.settings).bytes);
    }
    for (const QString &name : set.names)
        if (!setOption(session, name, value))
            fail(Error::NotSupported, {u"SET %1 %2"_s.arg(name, value)});
    finished(0);
}

void Interpreter::perform(const syntax::SetIdentityInsert &set) {
    Options::IdentityTable &current = session.options.identityInsert;
    // The setting is assigned only once the whole check has succeeded; an error inside leaves the
    // earlier one in force.
    current = store.read([&] {
        const std::shared_ptr<const Table> table = session.catalog.table(resolved(set.table));
        if (!table)
            fail(Error::UnknownAlterObject, {set.table.name});
        if (table->identityColumn() < 0)
            fail(Error::NoIdentity, {table->name});
        // OFF for a table that isn't the one set changes nothing.
        if (!set.on)
            return identityInsert(*table) ? Options::IdentityTable() : current;
        // Only one table of a session can be set, but one that is gone must not block the next. So
        // its database has to exist still, and the table now found under its name must have the
        // remembered id, which identityInsert() compares. ON for the table already set passes.
        if (current.id != 0 && !identityInsert(*table) && store.hasDatabase(current.database)) {
            const auto other = session.catalog.table({.database = current.database, .name = current.name});
            if (other && identityInsert(*other))
                fail(Error::IdentityInsertTaken, {other->database, other->name, table->name});
        }
        return Options::IdentityTable{table->database, table->name, table->id};
    });
    finished(0);
}

void Interpreter::perform(const syntax::UseDatabase &use) {
    // Only a batch may change the database; in any other kind of routine USE is an error.
    if (routine->kind != Routine::Kind::Batch)
        fail(Error::UseInRoutine);
    session.settings.database = store.databaseName(use.database);
    finished(0);
}

// Part of the rows come from the session, the rest are constants that match the fixed options
// above. The language stays us_english even after SET LANGUAGE polish, which shows only in
// dateformat and datefirst.
void Interpreter::perform(const syntax::DbccUserOptions &) {
    std::vector<std::vector<Value>> rows;
    const auto add = [&](const char *option, const QString &value) {
        rows.push_back({Value::ofText(option), Value::ofText(value.toUtf8())});
    };
    add("textsize", u"2147483647"_s);
    add("language", u"us_english"_s);
    add("dateformat", dateOrders[int(session.settings.dateOrder)]);
    add("datefirst", QString::number(session.settings.firstWeekday));
    add("lock_timeout", u"-1"_s);
    const std::pair<const char *, bool> switches[] = {
        {"quoted_identifier", session.options.quotedIdentifiers},
        {"nocount", session.options.noCount},
        {"xact_abort", session.options.abortOnError},
        {"ansi_null_dflt_on", true},
        {"ansi_warnings", true},
        {"ansi_padding", true},
        {"ansi_nulls", true},
        {"concat_null_yields_null", true},
    };
    // A switch that is off has no row at all, so a client has to read a missing name as OFF.
    for (const auto &[option, on] : switches)
        if (on)
            add(option, u"SET"_s);
    add("isolation level", session.options.isolationLevel);
    giveRows(
        resultOf({{u"Set Option"_s, ado::Type::NVarChar, 128}, {u"Value"_s, ado::Type::NVarChar, 46}}, rows));
}

} // namespace sqlserver
